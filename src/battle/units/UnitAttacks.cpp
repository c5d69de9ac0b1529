/*
 * Drives the cycle of attacks: Attack checks the opponent and picks an action, AttackAction puts
 * its hits and effects on a timeline, and the end of that timeline calls Attack again. The cycle
 * stops when a check fails and NoOpponent takes over. Melee hits hurt the opponent directly, while
 * ranged ones launch projectiles, which SlugsController receives. The helpers for effects, foes
 * and projectiles also serve the special abilities.
 */
#include <algorithm>
#include <memory>

#include "battle/effects/EffectPlayer.h"
#include "battle/hub/FightController.h"
#include "battle/slugs/SlugModel.h"
#include "battle/slugs/SlugsController.h"
#include "battle/spells/Storm.h"
#include "battle/units/UnitModel.h"
#include "battle/units/UnitsController.h"
#include "engine/base/Chance.h"
#include "shell/utils/Geometrics.h"

// How a unit attacks its opponent, again and again.
namespace Qarn {

using Engine::Vec2;

void UnitModel::RunUnitAction(UnitActionType type) {
    const UnitAction* action = GetAction(type);
    if (Dead() || !action) return;
    // Both reloads cover the animation, so that no special ability starts before it ends.
    reload = specialReload = AnimationLength(*action);
    RunActionWithCallback(*action, {});
}

void UnitModel::AttackOrNoOpponent() { opponent_ ? Attack() : NoOpponent(); }

void UnitModel::Attack() {
    using enum UnitActionType;
    // Checked before every attack, because since the last one the opponent may have died, changed
    // sides or become invisible.
    if (!opponent_ || opponent_->Dead() || opponent_->allegiance_ == allegiance_ || !CanSee(*opponent_)) {
        return NoOpponent();
    }
    // Comes before the range check, so an active bomber dies for any valid opponent, however far
    // away.
    if (type_->isActiveBomber) return Die(HurtType::UNDEFINED, {});
    if (engageRanged_ ? !CheckRangedRange(*opponent_) : !CheckMeleeRange(*opponent_)) return NoOpponent();

    const double chance = fight_.Random().Fraction();
    if (engageRanged_) {
        const bool isCritical = chance < type_->rangedCriticalChance;
        AttackAction(GetAction(isCritical ? CRITICAL_RANGED_ATTACK : RANGED_ATTACK), type_->flareRanged);
    } else {
        InviteOpponent();
        const bool isCritical = chance < type_->meleeCriticalChance;
        AttackAction(GetAction(isCritical ? CRITICAL_MELEE_ATTACK : MELEE_ATTACK), type_->flareMelee);
    }
}

void UnitModel::AttackAction(const UnitAction* action, const FlareSetup& flare) {
    // Without a fitting action the unit tries again later, which keeps the cycle alive.
    if (!action) return RunActionWithDelay(1, &UnitModel::Attack);
    FaceOpponent();
    ForceAnimateOnceUnitAction(action, GetAction(UnitActionType::READY));
    const float length = AnimationLength(*action);
    reload = length;
    // The effect is scaled along with the speed: a modifier of 1 gives a time scale of 0.5. At -1
    // the division would be by zero.
    if (speedModifier_ > -1) AddFlare(flare.TimeScale(1 / (1 + speedModifier_)));

    // The targets are chosen once for the whole attack, before a launch reads them.
    if (engageRanged_ && action->strafe > 0) FindStrafeTargets(*action);
    Engine::Sequence attack;
    // The next attack waits for the cooldown, but not before the last hit. With a length of 1.2, a
    // cooldown of 1 and hits at 0.5 and 0.9 of the length, the hits come at 0.6 and 1.08, and the
    // next attack at 1.08.
    float end = action->cooldown;
    for (std::int32_t hit = 0; hit < action->hitCount; ++hit) {
        // Hit delays are fractions of the animation length, and there has to be one for each of
        // the hitCount hits.
        const float at = length * action->hitDelay[hit];
        if (engageRanged_) {
            attack.InsertCallback(at, {this, [this, action, hit] { RangedLaunch(*action, hit); }});
        } else {
            attack.InsertCallback(at, {this, [this, action] { HurtOpponentMelee(*action); }});
        }
        end = std::max(end, at);
    }
    if (action->critSkill.type != CritSkillType::UNDEFINED) UseSkill(fight_, *this, *action);
    AddActionEffects(attack, *action, opponent_);
    if (action->backstabDelay >= 0) {
        attack.InsertCallback(length * action->backstabDelay, {this, &UnitModel::Backstab});
    }
    attack.InsertCallback(end, {this, &UnitModel::Attack});
    RunViewTween(attack);
}

// Without a target, as for most special abilities, only the effect on the unit itself is added.
void UnitModel::AddActionEffects(Engine::Sequence& sequence, const UnitAction& action, UnitModel* target) {
    const float length = AnimationLength(action);
    if (!action.effectName.empty()) {
        const auto play = [this, &action] {
            fight_.EffectPlayer().PlayEffect(*this, action.effectName, action.launchPoint, Flipped());
        };
        sequence.InsertCallback(length * action.effectDelay, {this, play});
    }
    if (target && !action.effectOpponentName.empty()) {
        const auto play = [this, &action, target] {
            // Worked out when the effect plays, since both may have moved since the attack began.
            const bool isRight = levelPosition_.x > target->levelPosition_.x;
            fight_.EffectPlayer().PlayEffect(*target, action.effectOpponentName, target->type_->center, isRight);
        };
        sequence.InsertCallback(length * action.effectOpponentDelay, {this, play});
    }
}

const std::vector<UnitModel*>& UnitModel::Foes() const {
    const UnitsController& units = fight_.UnitsController();
    return allegiance_ == Allegiance::ENEMY ? units.Defenders() : units.Enemies();
}

void UnitModel::FindStrafeTargets(const UnitAction& action) {
    // The opponent is always in the list, so it is never empty and RangedLaunch can divide by its
    // size.
    strafeTargets_.assign(1, opponent_);
    for (UnitModel* unit : Foes()) {
        if (std::ssize(strafeTargets_) >= action.hitCount) return;
        if (unit == opponent_ || unit->Dead() || unit->Safe()) continue;
        // Measured from the opponent, not from the shooter. Foes are taken in the order of the
        // list until there is one target for each hit, so these needn't be the nearest.
        const float sqDistance = Geometrics::AsqDist(unit->levelPosition_, opponent_->levelPosition_);
        if (sqDistance < action.strafe * action.strafe) strafeTargets_.push_back(unit);
    }
}

void UnitModel::RangedLaunch(const UnitAction& action, std::int32_t hit) {
    FaceOpponent();
    const bool strafes = action.strafe > 0;
    // Hits go round the targets, starting at the remainder of hitCount. With 5 hits on 2 targets
    // the indices are 1, 0, 1, 0, 1; with as many targets as hits, they start at 0.
    FireActionSlug(action, strafes ? *strafeTargets_[(action.hitCount + hit) % strafeTargets_.size()] : *opponent_);
}

// Power scales the damage but not the pierce. The setup has no target unit yet; FireActionSlug
// adds one, while shells of a bombardment fly to a point.
SlugSetup UnitModel::CreateSlugSetup(const SlugType& type, const UnitAction& action) {
    SlugSetup setup;
    setup.type = &type;
    setup.targetAllegiance = AllegianceHelper::DefenderOrEnemy(allegiance_);
    setup.source = {sourceCard, nullptr, this};
    setup.auxDamage = action.damage * power_;
    setup.auxIntervalDamage = action.intervalDamage * power_;
    setup.auxPierce = action.pierce;
    return setup;
}

void UnitModel::LaunchSlug(const SlugSetup& setup, const Vec2& launchPoint, const Vec2& target, float targetHeight) {
    auto slug = std::make_unique<SlugModel>(fight_, setup);
    // The height of the launch point is part of the start position and is also passed on by
    // itself.
    slug->LaunchFrom(levelPosition_ + Mirrored(launchPoint), launchPoint.y, target, targetHeight);
    fight_.SlugsController().AddSlugModel(std::move(slug));
}

void UnitModel::FireActionSlug(const UnitAction& action, UnitModel& target) {
    if (!action.slugType) return;
    SlugSetup setup = CreateSlugSetup(*action.slugType, action);
    setup.unit = &target;
    // Modifiers are added after the scaling by power, so they count the same for units of any
    // level.
    setup.auxDamage = setup.auxDamage + modDamage;
    setup.auxIntervalDamage = setup.auxIntervalDamage + modIntervalDamage;
    // The projectile has factors of its own.
    setup.auxMultipliers = type_->factionMultipliers - FactionMultipliers::AssignOne() + modFactionMultipliers;

    fight_.EffectPlayer().PlayEffect(*this, action.slugType->launchEffectName, action.launchPoint, Flipped());
    // A point set in the action wins over the target's position. Otherwise the projectile heads
    // for where the target is now.
    const Vec2 point = action.targetPoint ? levelPosition_ + Mirrored(*action.targetPoint) : target.levelPosition_;
    LaunchSlug(setup, action.launchPoint, point, target.type_->center.y);
}

void UnitModel::HurtOpponentMelee(const UnitAction& action) {
    constexpr float RAGE_MULTIPLIER = 4;
    UnitModel& target = *opponent_;
    const FactionType faction = target.type_->faction;
    // The modifier is added to the type's factor, and rage multiplies the sum: 1.5 and 0.2 give
    // 1.7, or 6.8 in rage.
    float factor = type_->factionMultipliers[faction] + modFactionMultipliers[faction];
    if (rage_) factor *= RAGE_MULTIPLIER;

    const DamageSource source{sourceCard, nullptr, this};
    if (action.intervalDamage.interval > 0) {
        // Damage over time and the direct hit are resolved separately, so each can be dodged or
        // use up a shield charge.
        target.DotHurt(action.intervalDamage * power_ + modIntervalDamage, action.pierce, action.intervalHurt, factor,
                       source);
    }
    const std::int32_t taken =
        target.Hurt(action.damage * power_ + modDamage, action.pierce, action.hurt, factor, source);
    if (action.drainLifeFactor > 0 && !target.type_->IsImmune(ImmunityType::DRAIN_LIFE)) {
        if (taken > 0 && currentHealth_ < maxHealth_) fight_.EffectPlayer().PlayEffect(*this, type_->healEffectName);
        // The hit's full damage counts, even beyond the health the target had left. A factor of
        // 0.5 and 30 taken heal up to 15.
        Cure(action.drainLifeFactor * static_cast<float>(taken), nullptr);
    }

    if (Engine::Chance::Float() < type_->effectHitDuration) {
        fight_.EffectPlayer().PlayEffect(target, type_->effectHitName);
    }
    FireActionSlug(action, target);
}

void UnitModel::Backstab() {
    if (!opponent_) return;
    // Mirrors the unit through its opponent: from x 100 with the opponent at 140, it lands at 180.
    // The distance stays the same, but it now has to turn round.
    SetLevelPosition(2.0f * opponent_->levelPosition_ - levelPosition_);
    FaceOpponent();
}

}  // namespace Qarn
