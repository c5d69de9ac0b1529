/*
 * Creates the units of a battle, sorts them into lists by side and ability, and runs their steps.
 * The units live in one deque, and the lists only point into it. A new unit goes through
 * CreateUnit, EnterUnit and AddToLists; a revived hero only through the last. Units that leave are
 * queued and taken off the lists together in HandleUnitsToErase, so that the loops of UpdateTick
 * never lose an element midway. ResetBattle empties the lists before it destroys the units.
 */
#include "battle/units/UnitsController.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "audio/AudioManager.h"
#include "battle/BattlePrefabContainer.h"
#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/hud/field/RangeCirclesController.h"
#include "battle/scripting/BattleTriggersController.h"
#include "battle/scripting/CutSceneController.h"
#include "battle/units/views/UnitView.h"
#include "combat/SpawnUnitData.h"
#include "framework/Logging.h"
#include "levels/LevelAssetContainer.h"
#include "levels/LevelData.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/LevelLocationHolder.h"
#include "shell/Game.h"
#include "shell/GameManager.h"

namespace Qarn {

using Engine::Vec2;
using Units = UnitsController::Units;

namespace {

// Units that enter meanwhile wait for the next step.
void ForEach(const Units& units, auto&& action) {
    // Goes by index, because a unit that enters during an action may make the vector reallocate,
    // which would break iterators. Nothing may be removed from the list meanwhile, as the count is
    // taken only once.
    for (std::size_t i = 0, count = units.size(); i < count; ++i) action(*units[i]);
}

}  // namespace

void UnitsController::Init(std::int32_t powerLevel, std::int32_t enemyStrengthPercentage) {
    powerLevel_ = powerLevel;
    enemyStrengthPercentage_ = enemyStrengthPercentage;
}

Units UnitsController::GetUnitsWithTags(const Engine::OrderedSet<std::int32_t>& tags) const {
    Units found;
    for (const Units* units : {&enemies_, &defenders_, &neutrals_}) {
        std::ranges::copy_if(*units, std::back_inserter(found), [&](const UnitModel* unit) {
            // Tag 0 means untagged, so such units are never found, even if the set contains 0.
            return unit->tag != 0 && !unit->Dead() && tags.Contains(unit->tag);
        });
    }
    return found;
}

// --- New units

UnitModel& UnitsController::CreateUnit(const UnitType& type, const UnitSetup& setup) {
    UnitView& view =
        Instantiate(fight_.BattlePrefabContainer().UnitPrefab(), &fight_.LevelLocationHolder().UnitsParent());
    // Appending to a deque leaves the addresses of its elements unchanged, which the pointers in
    // all the lists depend on. A vector could move the units when it grows.
    UnitModel& unit = units_.emplace_back(fight_, view, type, setup);
    if (fight_.LevelController().IsNight() && !type.hasGlow) {
        view.SetCharacterMaterial(GameManager::Instance()->LevelAssetContainer()->NightMaterial());
    }
    return unit;
}

void UnitsController::EnterUnit(UnitModel& unit, float summonTime, std::int32_t tag) {
    unit.summonTimer = summonTime;
    unit.tag = tag;
    if (summonTime > 0) timedSummons_.push_back(&unit);
    if (const float radius = unit.Type().revealInvisibleRadius; radius > 0) {
        // Has to exist before AddToLists, which registers the circle with its controller.
        unit.revealCircle = std::make_unique<RevealCircle>(unit.LevelPosition(), radius);
    }
    AddToLists(unit);
    fight_.BattleTriggersController().AddUnit(unit);
    if (unit.Type().boss && fight_.BattleStarted()) fight_.BattleMusic();
}

// Serves both new units and revived heroes, so it holds only what both need; timed summons and the
// enemies to kill are listed by the callers. It doesn't check for duplicates. One unit can land on
// several lists, such as those of enemies, auras and bombers.
void UnitsController::AddToLists(UnitModel& unit) {
    const UnitType& type = unit.Type();
    switch (unit.Allegiance()) {
        case Allegiance::ENEMY:
            enemies_.push_back(&unit);
            if (type.isRanged) rangedEnemies_.push_back(&unit);
            break;
        case Allegiance::DEFENDER:
            defenders_.push_back(&unit);
            break;
        case Allegiance::NEUTRAL:
            neutrals_.push_back(&unit);
            break;
        case Allegiance::END:
            Brimwick::Logging::LogErrorFormat("Dispatch unit not supported for {0} allegiance", unit.Allegiance());
    }
    if (type.specialEnemy) specialEnemies_.push_back(&unit);
    if (type.aura) auraUnits_.push_back(&unit);
    if (type.isActiveBomber) bombers_.push_back(&unit);
    if (unit.revealCircle) fight_.RevealCirclesController().AddRevealCircle(*unit.revealCircle);
}

void UnitsController::Dispatch(const SpawnUnitData& spawn) {
    // The power level comes from the spawn data here, whereas CreateEnemy uses the one given to
    // Init. The strength percentage is the same for both.
    UnitModel& unit =
        CreateUnit(*spawn.type, {.allegiance = spawn.allegiance,
                                 .powerLevel = spawn.powerLevel,
                                 .strengthPercentage = enemyStrengthPercentage_,
                                 .position = spawn.spawnPos,
                                 .defendPosition = spawn.defendPos,
                                 .path = spawn.path,
                                 .diverg = spawn.offset,
                                 .flip = spawn.flip,
                                 .playSpawnAnimation = spawn.HasFlag(GroupFlag::GROUP_BIT_ANIMATE_SPAWN)});
    unit.remain = spawn.HasFlag(GroupFlag::GROUP_BIT_REMAIN);
    EnterUnit(unit, 0, spawn.tag);
    if (spawn.allegiance == Allegiance::ENEMY && !spawn.HasFlag(GroupFlag::GROUP_BIT_OPTIONAL)) {
        needToKillEnemies_.push_back(&unit);
    }
    UnitDispatched(*spawn.type);
}

void UnitsController::PlaceUnits(const LevelData& level) {
    for (const LevelItemUnit& item : level.Items().unitItems) {
        CreateUnitOf(item.allegiance, *item.type, item.position, 0, item.tag, true).FlipX(item.flipX);
    }
}

UnitModel& UnitsController::CreateUnitOf(Allegiance allegiance, const UnitType& type, const Vec2& position,
                                         float summonTime, std::int32_t tag, bool optional) {
    switch (allegiance) {
        case Allegiance::ENEMY:
            return CreateEnemy(type, position, summonTime, tag, optional);
        case Allegiance::DEFENDER:
            return CreateDefender(type, position, summonTime, tag, nullptr);
        default:
            // Any side other than enemy or defender ends up as a neutral unit.
            return CreateNeutral(type, position, summonTime, tag);
    }
}

UnitModel& UnitsController::CreateEnemy(const UnitType& type, const Vec2& position, float summonTime, std::int32_t tag,
                                        bool optional) {
    UnitModel& unit = CreateUnit(type, {.allegiance = Allegiance::ENEMY,
                                        .powerLevel = powerLevel_,
                                        .strengthPercentage = enemyStrengthPercentage_,
                                        .position = position,
                                        .defendPosition = position});
    EnterUnit(unit, summonTime, tag);
    if (!optional) needToKillEnemies_.push_back(&unit);
    return unit;
}

UnitModel& UnitsController::CreateDefender(const UnitType& type, const Vec2& position, float summonTime,
                                           std::int32_t tag, const Card* source) {
    UnitModel& unit =
        CreateUnit(type, {.allegiance = Allegiance::DEFENDER, .position = position, .defendPosition = position});
    // Set before the unit enters, so that whoever EnterUnit informs can already see it. UpdateUnit
    // later passes the card on with the mana that the unit generates.
    unit.sourceCard = source;
    EnterUnit(unit, summonTime, tag);
    return unit;
}

UnitModel& UnitsController::CreateNeutral(const UnitType& type, const Vec2& position, float summonTime,
                                          std::int32_t tag) {
    UnitModel& unit =
        CreateUnit(type, {.allegiance = Allegiance::NEUTRAL, .position = position, .defendPosition = position});
    EnterUnit(unit, summonTime, tag);
    return unit;
}

UnitModel& UnitsController::CreateHero(const UnitType& type, const Vec2& position, bool playSpawnAnimation,
                                       std::int32_t tag, const Card* source) {
    UnitModel& unit = CreateUnit(type, {.allegiance = Allegiance::DEFENDER,
                                        .position = position,
                                        .defendPosition = position,
                                        .isHero = true,
                                        .playSpawnAnimation = playSpawnAnimation});
    unit.sourceCard = source;
    EnterUnit(unit, 0, tag);
    // Done here and not in AddToLists, since a hero stays on this list when it dies and would be
    // added again with each revival.
    heroes_.push_back(&unit);
    return unit;
}

// --- The steps of each frame

void UnitsController::HandleUnitsToErase() {
    if (unitsToErase_.empty()) return;
    // The triggers get their turn while the units are still on their lists.
    fight_.BattleTriggersController().ProcessUnitsToErase(unitsToErase_);
    for (Units* units : {&enemies_, &defenders_, &neutrals_, &specialEnemies_, &rangedEnemies_, &needToKillEnemies_,
                         &auraUnits_, &bombers_, &timedSummons_}) {
        // Only the presence in the queue counts, so a unit that was queued twice does no harm. The
        // unit itself stays in units_.
        std::erase_if(*units, [&](UnitModel* unit) { return std::ranges::count(unitsToErase_, unit) > 0; });
    }
    const bool hasBossLeft =
        std::ranges::any_of(unitsToErase_, [](const UnitModel* unit) { return unit->Type().boss; });
    unitsToErase_.clear();
    // Counted after the removal, so the boss that has just left no longer counts as an enemy to
    // kill. If it was the last one and no wave follows, the music isn't started again.
    const bool goesOn = !needToKillEnemies_.empty() || fight_.WaveController().HasMoreEnemies();
    if (hasBossLeft && goesOn && fight_.BattleStarted()) fight_.BattleMusic();
}

bool UnitsController::IsLastToKill(const UnitModel& unit) const {
    // Works only until HandleUnitsToErase takes the unit off the list. With three enemies listed
    // and two of them dead, the result is false; once the third dies, it is true for each of the
    // three.
    return std::ranges::count(needToKillEnemies_, &unit) > 0 &&
           std::ranges::all_of(needToKillEnemies_, [](const UnitModel* enemy) { return enemy->Dead(); });
}

void UnitsController::HandleRevives(float dt) {
    for (UnitModel* hero : unitsToRevive_) hero->reload -= dt;
    const auto isReady = [](const UnitModel* hero) { return hero->reload <= 0; };
    // Searches from the start after each revival, because erasing invalidates the iterator. Heroes
    // that become ready in the same step are thus all revived in it.
    while (true) {
        const auto ready = std::ranges::find_if(unitsToRevive_, isReady);
        if (ready == unitsToRevive_.end()) return;
        UnitModel& hero = **ready;
        unitsToRevive_.erase(ready);
        // Drops the overshoot: 0.02 left and a dt of 0.05 would otherwise leave -0.03.
        hero.reload = 0;
        hero.Respawn();
        // The hero must have been taken off the lists after its death, or it would now be on them
        // twice.
        AddToLists(hero);
        fight_.BattleTriggersController().AddUnitToDeadTriggers(hero);
        hero.Relocate(hero.LevelPosition(), false, true);
    }
}

// Brings the states of all three sides up to date before anyone acts, so that the later steps work
// with this step's reloads, hit points and invisibility. Each step walks a whole list before the
// next one starts.
void UnitsController::UpdateTick(float dt) {
    ForEach(enemies_, [&](UnitModel& unit) { UpdateUnit(unit, dt); });
    ForEach(defenders_, [&](UnitModel& unit) {
        UpdateUnit(unit, dt);
        // Enemies have been updated by now, so a circle that moves here affects their invisibility
        // from the next step on.
        if (unit.revealCircle) unit.revealCircle->levelPosition = unit.LevelPosition();
    });
    ForEach(neutrals_, [&](UnitModel& unit) { UpdateUnit(unit, dt); });

    // Despite the name, this holds back all defenders and also the ranged enemies.
    if (!fight_.CutSceneController().DisableHeroes()) {
        ForEach(defenders_, [&](UnitModel& unit) { unit.HandleDefender(enemies_, dt); });
        ForEach(rangedEnemies_, [&](UnitModel& unit) { unit.HandleRangedEnemy(defenders_); });
    }
    if (fight_.BattleStarted()) ForEach(specialEnemies_, [&](UnitModel& unit) { unit.HandleSpecialEnemy(dt); });
    ForEach(auraUnits_, [&](UnitModel& unit) { unit.HandleAuraUnit(dt, UnitsOf(unit.Type().auraTargetAllegiance)); });
    ForEach(bombers_, [&](UnitModel& unit) {
        const bool isNeutral = unit.Allegiance() == Allegiance::NEUTRAL;
        // Neutral bombers get null instead of a list, so the callee has to expect that.
        unit.HandleBomberUnit(isNeutral ? nullptr : UnitsOf(AllegianceHelper::DefenderOrEnemy(unit.Allegiance())));
    });
    ForEach(timedSummons_, [&](UnitModel& unit) { unit.HandleTimedSummon(dt); });
}

void UnitsController::UpdateUnit(UnitModel& unit, float dt) {
    unit.UpdateInvisibility(dt);
    unit.UpdateReload(dt);
    unit.RegenerateHp(dt);
    if (const float mana = unit.Type().generateMana; mana != 0 && fight_.BattleStarted()) {
        // The type gives a rate, which dt turns into this step's share: a rate of 2 and a dt of
        // 0.05 add 0.1. The card is null for units that came without one.
        fight_.ManaController().AccumulateGeneratedMana(unit.sourceCard, mana * dt);
    }
    unit.ProcessDamageOverTime(dt);
}

const Units* UnitsController::UnitsOf(Allegiance allegiance) const {
    if (allegiance == Allegiance::ENEMY) return &enemies_;
    return allegiance == Allegiance::DEFENDER ? &defenders_ : nullptr;
}

void UnitsController::StopFighting() {
    for (const Units* units : {&enemies_, &defenders_, &neutrals_}) {
        ForEach(*units, [](UnitModel& unit) { unit.StandStill(); });
    }
}

// --- The selected hero

void UnitsController::ActivateHero(UnitModel& hero) {
    Audio().PlaySfx(SFX::UNIT_SELECT);
    hero.View()->ShowHeroSelectedHighlight(hero.Type().effectScale, hero.Type().center);
    if (hero.Type().range > 0) {
        fight_.RangeCirclesController().ShowHeroRange(0, hero.Type().range, hero.View()->Object());
    }
    activeHero_ = &hero;
}

UnitModel* UnitsController::SnapNearestEnemy(const Vec2& point, const UnitModel& hero) {
    UnitModel* nearest = hero.GetNearestEnemy(point, enemies_);
    // Returning early keeps the highlight from being started again on each call for the same
    // enemy.
    if (nearest == snapEnemy_) return nearest;
    // The enemy snapped before may have lost its view since then.
    if (snapEnemy_ && snapEnemy_->View()) snapEnemy_->View()->HideUnitSelectedHighlight();
    if (nearest) nearest->View()->ShowEnemySelectedHighlight(nearest->Type().effectScale);
    return snapEnemy_ = nearest;
}

void UnitsController::CloseContext() {
    if (activeHero_ && activeHero_->View()) activeHero_->View()->HideUnitSelectedHighlight();
    // An enemy that the hero was sent against hides its highlight itself.
    if (snapEnemy_ && snapEnemy_->View() && snapEnemy_->View()->IsHighlightingAsEnemy()) {
        snapEnemy_->View()->HideUnitSelectedHighlight();
    }
    activeHero_ = snapEnemy_ = nullptr;
}

void UnitsController::ResetBattle() {
    for (Units* units :
         {&enemies_, &defenders_, &neutrals_, &heroes_, &specialEnemies_, &rangedEnemies_, &needToKillEnemies_,
          &auraUnits_, &bombers_, &timedSummons_, &unitsToErase_, &unitsToRevive_}) {
        units->clear();
    }
    activeHero_ = snapEnemy_ = nullptr;
    // Views are handed back while the units still exist, as the next line destroys them.
    for (UnitModel& unit : units_) unit.HandBackView();
    units_.clear();
    // Released after the units, which were created with references to their types.
    keptTypes_.clear();
}

}  // namespace Qarn
