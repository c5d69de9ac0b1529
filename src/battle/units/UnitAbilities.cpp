/*
 * Runs the abilities of special units, the pulses of auras and the trigger of bombers. Each tick
 * counts down a reload or timer, and when it is over, an ability builds a sequence of timed
 * callbacks around an animation. Such a sequence ends in AttackOrNoOpponent, which brings the unit
 * back to its usual behaviour. Abilities set specialReload, directly or through a controller, to
 * space out their turns.
 */
#include <algorithm>
#include <cmath>
#include <numbers>

#include "battle/deck/BattleCardsController.h"
#include "battle/effects/EffectPlayer.h"
#include "battle/hub/FightController.h"
#include "battle/slugs/SlugModel.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitModel.h"
#include "battle/units/UnitModsController.h"
#include "shell/utils/Geometrics.h"

// What some types of units can do besides fighting: special abilities that take turns, auras, and bombs.
namespace Qarn {

using Engine::Vec2;

// Plays the action once, with the callback at its first hit and the return to fighting at its end.
// An empty callback is allowed here.
void UnitModel::RunActionWithCallback(const UnitAction& action, Engine::Delegate<void()> callback) {
    const float length = AnimationLength(action);
    ForceAnimateOnce(action);
    Engine::Sequence sequence;
    if (callback) sequence.InsertCallback(FirstHitTime(action), std::move(callback));
    AddActionEffects(sequence, action, nullptr);
    sequence.InsertCallback(length, {this, &UnitModel::AttackOrNoOpponent});
    RunViewTween(sequence);
}

void UnitModel::RunActionWithCallback(UnitActionType type, Engine::Delegate<void()> callback) {
    const UnitAction* action = GetAction(type);
    // A unit without such an action gets the effect at once, with no animation. The callback is
    // called unchecked on this path, so it must not be empty.
    action ? RunActionWithCallback(*action, std::move(callback)) : callback();
}

// --- Special abilities

void UnitModel::InitSpecialActions() {
    using enum UnitActionType;
    // The order of these calls is the order in which the abilities take turns when the type
    // doesn't shuffle them.
    const auto add = [this](bool isAble, Action ability) {
        if (isAble) specialActions_.push_back(ability);
    };
    const auto has = [this](UnitActionType type) { return type_->GetAction(type, 0) != nullptr; };
    add(type_->doesDisableTowers, &UnitModel::TryDisableTowers);
    add(type_->summonMinionsData.has_value(), &UnitModel::SummonMinions);
    // Bombard, SpecialAttack and Buff dereference their action without a check, so they are added
    // only if the type has it. The other abilities can do without one.
    add(type_->hasBombard && type_->bombardSlugType && type_->bombardCount > 0 && has(BOMBARD), &UnitModel::Bombard);
    add(type_->doesFreezeCards, &UnitModel::TryFreezeCards);
    add(type_->specialAttack && has(SPECIAL_ATTACK), &UnitModel::SpecialAttack);
    add(type_->buff && has(BUFF), &UnitModel::Buff);
}

void UnitModel::HandleSpecialEnemy(float dt) {
    if (Dead() || frozen_) return;
    // The reload goes on during a fight but stands still while the unit is frozen. The ability
    // starts in a later tick than the one that ends the reload.
    if (specialReload > 0) {
        specialReload -= dt;
        return;
    }
    if (opponent_) return;
    const auto abilities = static_cast<std::int32_t>(specialActions_.size());
    // One index covers both lists, the abilities first. With 2 abilities and 3 special actions,
    // index 3 runs special action 1, and index 4 is followed by 0.
    const auto count = abilities + static_cast<std::int32_t>(type_->specialActions.size());
    if (count == 0) return;
    if (type_->specialShuffle) {
        lastRunSpecialActionIndex_ = fight_.Random().Next(count);
    } else {
        lastRunSpecialActionIndex_ = (lastRunSpecialActionIndex_ + 1) % count;
    }
    if (lastRunSpecialActionIndex_ < abilities) {
        (this->*specialActions_[lastRunSpecialActionIndex_])();
    } else {
        RunSpecialUnitAction(lastRunSpecialActionIndex_ - abilities);
    }
}

void UnitModel::RunSpecialUnitAction(std::int32_t index) {
    const UnitAction* action = type_->GetSpecialAction(index);
    if (Dead() || !action) return;
    specialReload = action->cooldown;
    RunActionWithCallback(*action, {});
}

void UnitModel::TryDisableTowers() { fight_.TowersController().DisableTowersBySpecialUnit(*this); }

// Called back by TowersController once it has found a tower to disable. The targets are chosen
// only when the action hits, so they fit the state of the towers at that moment.
void UnitModel::DisableTowers() {
    RunActionWithCallback(UnitActionType::DISABLE_TOWERS,
                          {this, [this] { fight_.TowersController().DisableTowersByUnit(*this); }});
}

// The tower is already disabled when this is called. Without a projectile in the action there is
// just nothing to launch.
void UnitModel::LaunchAtDisabledTower(const TowerModel& tower) {
    const UnitAction* action = type_->GetAction(UnitActionType::DISABLE_TOWERS, 0);
    if (!action || !action->slugType) return;
    LaunchSlug(CreateSlugSetup(*action->slugType, *action), action->launchPoint, tower.LevelPosition(),
               tower.Type().center.y);
}

void UnitModel::TryFreezeCards() { fight_.BattleCardsController().FreezeCardsBySpecialUnit(*this); }

void UnitModel::FreezeCards() {
    RunActionWithCallback(UnitActionType::FREEZE_CARDS,
                          {this, [this] { fight_.BattleCardsController().FreezeCardsByUnitType(*type_); }});
}

void UnitModel::SummonMinions() {
    const SummonMinionsData& data = *type_->summonMinionsData;
    specialReload = data.reload;
    // A copy, because ModifyFromUnit adapts the group to this unit and the data of the type is
    // shared by all its units.
    GroupLevelData group = data.group;
    group.ModifyFromUnit(Flipped(), tag, diverg_);
    if (data.where == SummonMinionsWhere::SUMMON_MINIONS_SELF) {
        fight_.SpawnGroup(group, levelPosition_, path_);
    } else if (const UnitType* type = UnitType::GetBestiaryUnitType(group.bestiaryUnitTypeKey); type && path_) {
        fight_.SpawnGroup(group, *type, *path_);
    }
    // The minions are already there when the animation starts, so a type without the action can
    // summon too.
    if (const UnitAction* action = GetAction(UnitActionType::SUMMON_MINIONS)) RunActionWithCallback(*action, {});
}

void UnitModel::Bombard() {
    const UnitAction& action = *GetAction(UnitActionType::BOMBARD);
    const float length = AnimationLength(action);
    specialReload = type_->bombardReload;
    Engine::Sequence volleys;
    // Each volley plays the whole animation. With a length of 2, a hit delay of 0.5 and 3 volleys,
    // shells are launched at 1, 3 and 5, and the unit is free again at 6.
    for (std::int32_t volley = 0; volley < type_->bombardCount; ++volley) {
        const float start = length * static_cast<float>(volley);
        volleys.InsertCallback(start, {this, [this, &action] { ForceAnimateOnce(action); }});
        for (const float delay : action.hitDelay) {
            volleys.InsertCallback(start + length * delay, {this, [this, &action] { LaunchShell(action); }});
        }
    }
    volleys.InsertCallback(length * static_cast<float>(type_->bombardCount), {this, &UnitModel::AttackOrNoOpponent});
    RunViewTween(volleys);
}

void UnitModel::LaunchShell(const UnitAction& action) {
    const float angle = fight_.Random().Float() * 2 * std::numbers::pi_v<float>;
    // Only the angle is random, so shells come down on the rim of a flattened circle, not inside
    // it. A radius of 100 gives offsets up to 100 sideways and 75 up or down.
    const Vec2 scatter = type_->bombardRadius * Vec2(std::cos(angle), std::sin(angle) * 0.75f);
    LaunchSlug(CreateSlugSetup(*type_->bombardSlugType, action), action.launchPoint,
               levelPosition_ + Mirrored({-type_->bombardRange, 0}) + scatter, type_->bombardHitHeight);
}

void UnitModel::SpecialAttack() {
    UnitModel* target = nullptr;
    // Starts at the squared range and shrinks with each closer foe, so one pass finds the nearest.
    // Of two at the same distance, the first in the list wins.
    float sqNearest = type_->sqSpecialAttackRange;
    for (UnitModel* unit : Foes()) {
        const float sqDistance = Geometrics::AsqDist(levelPosition_, unit->levelPosition_);
        if (unit->Dead() || sqDistance >= sqNearest) continue;
        target = unit;
        sqNearest = sqDistance;
    }
    if (!target) {
        // Nobody is in range, so look again soon instead of waiting for the cooldown.
        specialReload = 1;
        return;
    }
    const UnitAction& action = *GetAction(UnitActionType::SPECIAL_ATTACK);
    const float length = AnimationLength(action);
    specialReload = action.cooldown;
    Face(target->levelPosition_);
    ForceAnimateOnce(action);
    Engine::Sequence attack;
    for (const float delay : action.hitDelay) {
        // The target is fixed for all hits and held by pointer, so the unit object has to exist
        // until the last of them.
        attack.InsertCallback(length * delay, {this, [this, &action, target] { FireActionSlug(action, *target); }});
    }
    AddActionEffects(attack, action, target);
    attack.InsertCallback(length, {this, &UnitModel::AttackOrNoOpponent});
    RunViewTween(attack);
}

void UnitModel::Buff() {
    const UnitAction& action = *GetAction(UnitActionType::BUFF);
    specialReload = action.cooldown;
    // The unit is its own target, so what the buff does is up to the projectile.
    RunActionWithCallback(action, {this, [this, &action] { FireActionSlug(action, *this); }});
}

// --- Auras

void UnitModel::HandleAuraUnit(float dt, const std::vector<UnitModel*>* affectedUnits) {
    if (Dead() || frozen_) return;
    auraTimer_ -= dt;
    if (auraTimer_ > 0) return;
    // The timer starts afresh and drops what was overshot: at -0.2 with an interval of 5 it
    // becomes 5, not 4.8.
    auraTimer_ = type_->auraInterval;
    // The list is read when the action hits, not when the timer runs out, so it has to outlive the
    // wait. Without a list the animation still plays.
    const auto pulse = [this, affectedUnits] {
        if (affectedUnits) AuraOnList(*affectedUnits);
    };
    RunActionWithCallback(UnitActionType::AURA, {this, pulse});
}

void UnitModel::AuraOnList(const std::vector<UnitModel*>& affectedUnits) {
    // All units share this pool in the order of the list. With a total of 50 and 20 for each,
    // three badly hurt units get 20, 20 and 10.
    float remainingHeal = type_->auraHasHeal ? type_->auraHealPointsTotal : 0;
    const std::size_t count = affectedUnits.size();  // units that the aura brings into the battle aren't affected
    for (std::size_t i = 0; i < count; ++i) {
        UnitModel& unit = *affectedUnits[i];
        if (&unit == this || unit.Dead()) continue;
        const float sqDistance = Geometrics::AsqDist(levelPosition_, unit.levelPosition_);
        if (sqDistance > type_->auraRadius * type_->auraRadius) continue;
        const FactionTypeMask faction = FactionTypeUtils::GetFactionTypeMask(unit.type_->faction);
        if ((faction & type_->auraTargetFactionMask) == FactionTypeMask::NONE) continue;
        AuraOnUnit(unit, remainingHeal);
        fight_.EffectPlayer().PlayEffect(unit, type_->auraUnitEffectName, type_->auraUnitEffectDuration);
    }
}

void UnitModel::AuraOnUnit(UnitModel& unit, float& remainingHeal) {
    const UnitType& type = *type_;
    if (type.auraHasMod) {
        UnitModsController& mods = fight_.ModsController();
        const float duration = type.auraModDuration;
        if (type.auraHasModSpeed) mods.AddModSpeed(unit, type.auraModSpeed, duration);
        if (type.auraHasModDamage) mods.AddModDamage(unit, type.auraModDamage, duration);
        if (type.auraHasModMultipliers) mods.AddModMultipliers(unit, type.auraModMultipliers, duration);
        if (type.auraHasModResist) mods.AddModResist(unit, type.auraModResist, duration);
    }

    float factor = 1;
    if (type.auraAttenuation) {
        // The factor falls with the squared distance: 1 at the centre, 0.75 at half the radius, 0
        // at the edge. It weakens damage but not healing.
        factor -= Geometrics::AsqDist(levelPosition_, unit.levelPosition_) / (type.auraRadius * type.auraRadius);
    }
    const DamageSource source{sourceCard, nullptr, this};
    if (type.auraHasDamage) unit.Hurt(type.auraDamage * power_, {}, type.auraIntervalHurtType, factor, source);
    if (type.auraHasIntervalDamage) {
        unit.DotHurt(type.auraIntervalDamage * power_, {}, type.auraIntervalHurtType, factor, source);
    }

    const float heal = std::min({unit.maxHealth_ - unit.currentHealth_, remainingHeal, type.auraHealPoints * power_});
    // The damage above may have killed the unit. A unit at full health or an empty pool ends here
    // too.
    if (unit.Dead() || heal <= 0) return;
    unit.Cure(heal, sourceCard);
    remainingHeal -= heal;
}

// --- Bombs

void UnitModel::HandleBomberUnit(const std::vector<UnitModel*>* potentialTargets) {
    if (Dead() || frozen_ || opponent_ || !potentialTargets || !type_->bomberSlug) return;
    // Waits until a target is within half the blast: with a blast of 100, closer than 50.
    const float range = type_->bomberSlug->blast * 0.5f;
    const bool isNear = std::ranges::any_of(*potentialTargets, [&](const UnitModel* unit) {
        return !unit->Dead() && Geometrics::AsqDist(levelPosition_, unit->levelPosition_) < range * range;
    });
    if (isNear) Die(HurtType::UNDEFINED, {});
}

}  // namespace Qarn
