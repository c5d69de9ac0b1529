/*
 * Runs one trap through its life: it is armed once its spawn animation is over, then looks for a
 * victim whenever its spring timer runs out, and goes when its lifetime ends. UpdateTick drives
 * this, GetTarget picks the victim by the lowest Score, and Spring applies what the setup asks
 * for, takes a charge and sets how long the trap still stays.
 */
#include "battle/spells/TrapModel.h"

#include <algorithm>

#include "battle/effects/EffectPlayer.h"
#include "battle/hub/FightController.h"
#include "battle/units/UnitModsController.h"

namespace Qarn {

using Engine::Vec2;

// The order of the members in the class matters: setup_ must come before figure_, and figure_
// before armingTimer_, because LengthOf asks the figure. Read setup_ here, not the parameter,
// which has been moved from.
TrapModel::TrapModel(FightController& fight, const Card& card, Allegiance caster, const Vec2& position, TrapSetup setup)
    : fight_(fight),
      card_(card),
      setup_(std::move(setup)),
      targetAllegiance_(AllegianceHelper::DefenderOrEnemy(caster)),
      levelPosition_(position),
      figure_(&SpellFigure::Spawn(fight, setup_.figure, position + setup_.pictureOffset, setup_.layer)),
      armingTimer_(LengthOf(setup_.spawnAnimation)),
      lifetimeTimer_(setup_.lifetime),
      springTimer_(setup_.initialDelay),
      charges_(setup_.charges) {
    figure_->Play(setup_.spawnAnimation, setup_.idleAnimation);
    fight.EffectPlayer().PlayEffect(setup_.spawnEffectName, position);
    // Comes last, as the callback gets a trap whose members must all be ready.
    if (setup_.cast) setup_.cast(*this);
}

bool TrapModel::UpdateTick(float dt) {
    if ((armingTimer_ -= dt) > 0) return true;
    if ((lifetimeTimer_ -= dt) <= 0) {
        figure_->PlayAndRemove(setup_.despawnAnimation);
        return false;
    }
    if (charges_ < 1 || (springTimer_ -= dt) > 0) return true;
    if (UnitModel* victim = GetTarget()) Spring(*victim);
    // Also restarts when nobody was found, so the reload sets how often the trap looks. With a
    // base of 2, a random part of 1 and a draw of 0.5, that is 2.5 seconds.
    springTimer_ = setup_.reloadBase + fight_.Random().Float() * setup_.reloadRandom;
    return true;
}

bool TrapModel::IsFound(const UnitModel& unit) const {
    return !unit.Safe() && (setup_.findsFlyers || !unit.Type().IsImmune(ImmunityType::MELEE)) &&
           (setup_.findsInvisible || !unit.Invisible());
}

bool TrapModel::CanCatch(const UnitModel& unit) const {
    return charges_ > 0 && unit.Allegiance() == targetAllegiance_ && IsFound(unit) &&
           Geometrics::AsqDist(unit.LevelPosition(), levelPosition_) < setup_.radius * setup_.radius;
}

UnitModel* TrapModel::GetTarget() const {
    UnitModel* best = nullptr;
    float bestScore = 0;  // the lowest is the best
    ForEachUnitInRange([&](UnitModel& unit) {
        if (!IsFound(unit)) return;
        const float score = Score(unit);
        // On a tie the first unit stays, so ANY, which scores all as 0, takes the first one found.
        if (best && score >= bestScore) return;
        best = &unit;
        bestScore = score;
    });
    return best;
}

float TrapModel::Score(const UnitModel& unit) const {
    switch (setup_.targeting) {
        case TrapTargeting::NEAREST:
            return Geometrics::AsqDist(unit.LevelPosition(), levelPosition_);
        case TrapTargeting::END_OF_PATH:
            return unit.Dist();
        case TrapTargeting::MOST_HITPOINTS:
            // Negated because the lowest score wins: 500 hitpoints give -500 and beat 200. Wounds
            // don't count, as this is the maximum.
            return -unit.MaxHealth();
        case TrapTargeting::ANY:
            break;
    }
    return 0;
}

void TrapModel::Spring(UnitModel& victim) {
    if (setup_.slug) Strike(fight_, card_, targetAllegiance_, levelPosition_, setup_.slug, setup_.launchDelay);
    figure_->Play(setup_.springAnimation, setup_.activeAnimation);
    if (setup_.spring) setup_.spring(*this, victim);
    if (!Damage::IsDamageNone(setup_.damage)) victim.Hurt(setup_.damage, {}, setup_.hurt, 1, {.card = &card_});
    if (setup_.stun > 0) fight_.ModsController().AddModSpeed(victim, -1, setup_.stun);
    if (targetAllegiance_ == Allegiance::ENEMY) fight_.Reported({.event = QuestEvent::TrapSpring, .card = &card_});
    --charges_;
    float left = setup_.activeDuration;
    if (setup_.explodes) left = LengthOf(setup_.springAnimation) + LengthOf(setup_.activeAnimation);
    // The last charge replaces the lifetime, even a longer one: with 20 seconds to go and 1 left
    // for the animation, the trap goes after 1. While charges remain, the lifetime can only grow.
    lifetimeTimer_ = charges_ > 0 ? std::max(lifetimeTimer_, left) : left;
    fight_.EffectPlayer().PlayEffect(setup_.springEffectName, figure_->Object().LocalPosition());
}

}  // namespace Qarn
