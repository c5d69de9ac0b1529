#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "battle/units/UnitModel.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

class LevelData;
struct SpawnUnitData;

// The units of a battle. Those that die leave the lists before the next step, but the units themselves exist until the
// battle is reset. Lists are in the order in which the units came.
class UnitsController final {
public:
    using Units = std::vector<UnitModel*>;

    // Raised for each unit of a wave or another group that enters the field.
    Engine::Event<const UnitType&> UnitDispatched;

    explicit UnitsController(FightController& fight) : fight_(fight) {}

    void Init(std::int32_t powerLevel, std::int32_t enemyStrengthPercentage);

    const Units& Enemies() const { return enemies_; }
    const Units& Defenders() const { return defenders_; }  // with the heroes that are alive
    const Units& Neutrals() const { return neutrals_; }
    const Units& Heroes() const { return heroes_; }                   // dead ones, too
    const std::deque<UnitModel>& AllUnits() const { return units_; }  // also those that have left the field
    const Units& UnitsToErase() const { return unitsToErase_; }
    std::size_t NeedToKillEnemiesCount() const { return needToKillEnemies_.size(); }
    // Whether this dead enemy was one of them, and all others are dead, too.
    bool IsLastToKill(const UnitModel& unit) const;
    // Returns the units that are alive and have one of the tags.
    Units GetUnitsWithTags(const Engine::OrderedSet<std::int32_t>& tags) const;

    // --- New units. `summonTime` is the time until the unit vanishes, or 0 for never.
    // Creates the units that the level's file places on the field. The player needn't kill the enemies among them.
    void PlaceUnits(const LevelData& level);
    void Dispatch(const SpawnUnitData& spawn);
    // The player needn't kill an optional enemy to win.
    UnitModel& CreateUnitOf(Allegiance allegiance, const UnitType& type, const Engine::Vec2& position, float summonTime,
                            std::int32_t tag, bool optional);
    UnitModel& CreateEnemy(const UnitType& type, const Engine::Vec2& position, float summonTime, std::int32_t tag,
                           bool optional);
    UnitModel& CreateDefender(const UnitType& type, const Engine::Vec2& position, float summonTime, std::int32_t tag,
                              const Card* source);
    UnitModel& CreateNeutral(const UnitType& type, const Engine::Vec2& position, float summonTime, std::int32_t tag);
    // Keeps a type that was made for a unit of this battle until the battle is reset.
    void KeepType(std::shared_ptr<const UnitType> type) { keptTypes_.push_back(std::move(type)); }
    UnitModel& CreateHero(const UnitType& type, const Engine::Vec2& position, bool playSpawnAnimation, std::int32_t tag,
                          const Card* source);

    // --- The steps of each frame, in the order of BattleLoop
    void HandleRevives(float dt);
    void HandleUnitsToErase();
    void UpdateTick(float dt);
    // The battle is over.
    void StopFighting();

    // --- Units that die or leave
    void AddUnitToEraseList(UnitModel& unit) { unitsToErase_.push_back(&unit); }
    void AddUnitToRevivesList(UnitModel& hero) { unitsToRevive_.push_back(&hero); }

    // --- The hero that the player has selected
    UnitModel* ActiveHero() const { return activeHero_; }
    void ActivateHero(UnitModel& hero);
    // Highlights the enemy at the point that the hero could attack, and returns it, or null.
    UnitModel* SnapNearestEnemy(const Engine::Vec2& point, const UnitModel& hero);
    void CloseContext();

    void ResetBattle();

private:
    UnitModel& CreateUnit(const UnitType& type, const UnitSetup& setup);
    void EnterUnit(UnitModel& unit, float summonTime, std::int32_t tag);
    // Adds the unit to the lists of its side and of all that it can do.
    void AddToLists(UnitModel& unit);
    void UpdateUnit(UnitModel& unit, float dt);
    // Returns null for other sides than enemies and defenders.
    const Units* UnitsOf(Allegiance allegiance) const;

    FightController& fight_;
    std::int32_t powerLevel_ = 1, enemyStrengthPercentage_ = 100;
    std::vector<std::shared_ptr<const UnitType>> keptTypes_;
    std::deque<UnitModel> units_;  // all units of the battle

    Units enemies_, defenders_, neutrals_, heroes_;
    Units specialEnemies_, rangedEnemies_, needToKillEnemies_, auraUnits_, bombers_, timedSummons_;
    Units unitsToErase_, unitsToRevive_;
    UnitModel* activeHero_ = nullptr;
    UnitModel* snapEnemy_ = nullptr;
};

}  // namespace Qarn
