/*
 * Runs one totem from the moment it is put up until it goes. The constructor shows the figure and
 * starts both timers, and UpdateTick counts them down and calls the setup's activate callback.
 * That callback gets the totem itself, so it can end it early through lifetimeTimer.
 */
#include "battle/spells/TotemModel.h"

#include "battle/effects/EffectPlayer.h"
#include "battle/hub/FightController.h"
#include "cards/Card.h"

namespace Qarn {

using Engine::Vec2;

TotemModel::TotemModel(FightController& fight, const Card& card, Allegiance caster, const Vec2& position,
                       const TotemSetup& setup)
    : fight_(fight),
      card_(card),
      setup_(setup),
      targetAllegiance_(setup.helps ? caster : AllegianceHelper::DefenderOrEnemy(caster)),
      levelPosition_(position),
      figure_(&SpellFigure::Spawn(fight, setup.figure, position, setup.layer)),
      activationTimer_(setup.interval) {
    const SpellType& spell = Spell();
    healthLeft = static_cast<float>(spell.healTotal);
    lifetimeTimer = spell.duration;
    figure_->Object().SetLocalScale(Engine::Vec3(setup.scale));
    figure_->Play(setup.spawnAnimation, setup.idleAnimation);
    fight.EffectPlayer().PlayEffect(setup.castEffectName, position);
}

const SpellType& TotemModel::Spell() const { return *card_.GetSpellType(); }

bool TotemModel::UpdateTick(float dt) {
    // Checked before the activation, so a totem whose time is up doesn't act once more.
    if ((lifetimeTimer -= dt) <= 0) {
        figure_->PlayAndRemove(setup_.despawnAnimation);
        return false;
    }
    if ((activationTimer_ -= dt) > 0) return true;
    // The timer also starts at a full interval, so with an interval of 1 the first pulse comes
    // after a second, not at once.
    activationTimer_ = setup_.interval;
    setup_.activate(*this);
    return true;
}

}  // namespace Qarn
