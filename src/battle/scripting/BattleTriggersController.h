#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/base/Vectors.h"

namespace Qarn {

class FightController;
class UnitModel;
struct LevelItemMarker;
struct TriggerLevelData;

// A trigger of the level that waits for its condition, with the units and markers that it watches.
struct BattleTrigger {
    const TriggerLevelData* data;
    std::vector<UnitModel*> units;  // also those that have left the field, where they were last
    std::vector<const LevelItemMarker*> markers;
    bool isDone = false;  // has fired or was disarmed, and leaves before the next step

    // Whether units are at markers, and whether they are away from them.
    bool IsTriggerHit() const;
    bool IsTriggerMissed() const;

private:
    // A respective trigger only counts markers with the unit's own tag.
    bool IsInside(const UnitModel& unit, const LevelItemMarker& marker) const;
    bool IsAtMarker(const UnitModel& unit) const;
    bool HoldsUnit(const LevelItemMarker& marker) const;
};

// The triggers of the level's script. Each runs the actions with its action tag when something happens on the field.
class BattleTriggersController final {
public:
    static constexpr float UNIT_TEST_RADIUS_SQ = 2500;  // how near a tap has to be to a unit
    static constexpr std::size_t MAX_TRIGGERS = 1000;   // more at a time can only be a mistake

    explicit BattleTriggersController(FightController& fight) : fight_(fight) {}

    // Arms the triggers that are enabled from the start.
    void Init();
    void UpdateTick();
    void ResetBattle();

    // Disarms the triggers with the tags, except those for units at markers, or arms all of them anew.
    void EnableTriggers(bool on, const Engine::OrderedSet<std::int32_t>& tags);
    // Whether the trigger waits for its condition.
    bool TriggerHit(const TriggerLevelData& data) const;

    // --- What happens on the field
    void AddUnit(UnitModel& unit);
    void AddUnitToDeadTriggers(UnitModel& unit);
    void OnTagUnitKilled() { taggedUnitKilled_ = true; }
    void HandleEndPathTriggers(UnitModel& unit);
    void ProcessUnitsToErase(const std::vector<UnitModel*>& units);
    void CheckTapTriggers(const Engine::Vec2& levelPoint);

private:
    void EnableTrigger(const TriggerLevelData& data);
    void HandleTrigger(BattleTrigger& trigger);
    void CheckDeadTrigger(BattleTrigger& trigger);
    // Calls `action` for the triggers that are armed now. It may arm others.
    void ForEach(auto&& action);

    FightController& fight_;
    std::vector<std::unique_ptr<BattleTrigger>> triggers_;
    bool taggedUnitKilled_ = false;
};

}  // namespace Qarn
