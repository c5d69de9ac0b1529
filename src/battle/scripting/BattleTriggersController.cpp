/*
 * Watches units and markers for the armed triggers of the level and runs the tagged actions of
 * those whose condition is met. Arming a trigger collects the units and markers that match at that
 * moment; later arrivals are added by calls. Places and deaths are checked in UpdateTick, while
 * taps and path ends are reported from outside. All of these end in HandleTrigger, which only
 * marks a trigger as done, and UpdateTick erases the marked ones after its walks over the list.
 */
#include "battle/scripting/BattleTriggersController.h"

#include <algorithm>
#include <limits>

#include "battle/hub/FightController.h"
#include "battle/scripting/BattleActionsController.h"
#include "battle/units/UnitsController.h"
#include "framework/Logging.h"
#include "shell/utils/Geometrics.h"

namespace Qarn {

using Brimwick::Logging;
using Engine::Vec2;
using enum TriggerMask;
using enum TriggerType;

static float SquareOfRadius(const LevelItemMarker& marker) {
    const auto radius = static_cast<float>(marker.radius);
    return radius * radius;
}

// --- Units at markers

bool BattleTrigger::IsInside(const UnitModel& unit, const LevelItemMarker& marker) const {
    // A unit exactly on the radius is outside, so a marker with radius 0 holds nobody.
    return Geometrics::AsqDist(marker.position, unit.LevelPosition()) < SquareOfRadius(marker) &&
           (unit.tag == marker.tag || !data->HasMask(RESPECTIVE));
}

bool BattleTrigger::IsAtMarker(const UnitModel& unit) const {
    return std::ranges::any_of(markers, [&](const LevelItemMarker* marker) { return IsInside(unit, *marker); });
}

bool BattleTrigger::HoldsUnit(const LevelItemMarker& marker) const {
    return std::ranges::any_of(units, [&](const UnitModel* unit) { return IsInside(*unit, marker); });
}

bool BattleTrigger::IsTriggerHit() const {
    const auto isAtMarker = [this](const UnitModel* unit) { return IsAtMarker(*unit); };
    const auto holdsUnit = [this](const LevelItemMarker* marker) { return HoldsUnit(*marker); };
    // This comes first because all_of is true for an empty list: without it, a trigger with
    // ALL_UNITS and no units would fire.
    return std::ranges::any_of(units, isAtMarker) &&
           (!data->HasMask(ALL_UNITS) || std::ranges::all_of(units, isAtMarker)) &&
           (!data->HasMask(ALL_MARKERS) || std::ranges::all_of(markers, holdsUnit));
}

bool BattleTrigger::IsTriggerMissed() const {
    const auto isAtMarker = [this](const UnitModel* unit) { return IsAtMarker(*unit); };
    const auto holdsUnit = [this](const LevelItemMarker* marker) { return HoldsUnit(*marker); };
    const bool needsAll = data->HasMask(ALL_UNITS) || data->HasMask(ALL_MARKERS);
    // With either mask, a single unit at a marker holds the trigger back. Without them, one of
    // three units being away is enough to fire it, and so is a marker that holds nobody.
    if (needsAll && std::ranges::any_of(units, isAtMarker)) return false;
    return !std::ranges::all_of(units, isAtMarker) || !std::ranges::all_of(markers, holdsUnit);
}

// --- Arming

void BattleTriggersController::Init() {
    for (const TriggerLevelData& data : fight_.Level().Triggers()) {
        if (data.HasMask(ENABLED)) EnableTrigger(data);
    }
}

void BattleTriggersController::EnableTrigger(const TriggerLevelData& data) {
    if (data.type == HERO_ON || data.type == HERO_OFF) {
        return Logging::LogErrorFormat("Not supported Trigger Type {0}", data.type);
    }
    // Triggers that are done but not yet erased count too.
    if (triggers_.size() >= MAX_TRIGGERS) {
        return Logging::LogErrorFormat("A battle can't have more than {0} triggers at a time", MAX_TRIGGERS);
    }
    // Keeps the address of the level's data, by which TriggerHit finds the trigger again, so that
    // list must outlive the triggers and stay in place.
    triggers_.push_back(std::make_unique<BattleTrigger>(&data, fight_.UnitsController().GetUnitsWithTags(data.unitTags),
                                                        fight_.Level().GetMarkersWithTags(data.markerTags)));
}

void BattleTriggersController::EnableTriggers(bool on, const Engine::OrderedSet<std::int32_t>& tags) {
    for (const auto& trigger : triggers_) {
        const TriggerType type = trigger->data->type;
        // Only marked, because an action started from a walk over the list may lead here.
        if (type != UNIT_ON && type != UNIT_OFF && tags.Contains(trigger->data->tag)) trigger->isDone = true;
    }
    if (!on) return;
    for (const TriggerLevelData& data : fight_.Level().Triggers()) {
        if (tags.Contains(data.tag)) EnableTrigger(data);
    }
}

bool BattleTriggersController::TriggerHit(const TriggerLevelData& data) const {
    return std::ranges::any_of(triggers_,
                               [&](const auto& trigger) { return trigger->data == &data && !trigger->isDone; });
}

void BattleTriggersController::ResetBattle() {
    triggers_.clear();
    taggedUnitKilled_ = false;
}

// --- Firing

void BattleTriggersController::ForEach(auto&& action) {
    // The action may arm triggers and so move the vector's storage. Hence the index, and the size
    // taken beforehand, which leaves the new ones for the next walk. The references stay good
    // because each trigger has its own allocation.
    for (std::size_t i = 0, count = triggers_.size(); i < count; ++i) {
        if (!triggers_[i]->isDone) action(*triggers_[i]);
    }
}

void BattleTriggersController::HandleTrigger(BattleTrigger& trigger) {
    if (trigger.isDone || fight_.BattleEnded()) return;
    // Set before the actions run, so that one that leads back here can't fire the trigger again.
    // With KEEP it stays armed, and a unit that remains at its marker fires it on every step.
    trigger.isDone = !trigger.data->HasMask(KEEP);
    if (trigger.data->actionTag > 0) fight_.BattleActionsController().RunActionsWithTag(trigger.data->actionTag);
}

void BattleTriggersController::UpdateTick() {
    ForEach([this](BattleTrigger& trigger) {
        const TriggerType type = trigger.data->type;
        if ((type == UNIT_ON && trigger.IsTriggerHit()) || (type == UNIT_OFF && trigger.IsTriggerMissed())) {
            HandleTrigger(trigger);
        }
    });
    if (taggedUnitKilled_) {
        // Cleared before the walk, so that a kill reported while the actions run is checked in the
        // next step.
        taggedUnitKilled_ = false;
        ForEach([this](BattleTrigger& trigger) {
            if (trigger.data->type == DEAD) CheckDeadTrigger(trigger);
        });
    }
    std::erase_if(triggers_, [](const auto& trigger) { return trigger->isDone; });
}

void BattleTriggersController::CheckDeadTrigger(BattleTrigger& trigger) {
    const auto isDead = [](const UnitModel* unit) { return unit->Dead() && !unit->escaped; };
    if (trigger.data->HasMask(ALL_UNITS)) {
        // The dead stay in the list here, as the condition is about all of them together.
        if (!trigger.units.empty() && std::ranges::all_of(trigger.units, isDead)) HandleTrigger(trigger);
        return;
    }
    // The dead leave the list, so each death counts once. Two deaths in one step run the actions
    // twice with KEEP; otherwise the second call finds the trigger done.
    for (std::size_t deaths = std::erase_if(trigger.units, isDead); deaths > 0; --deaths) HandleTrigger(trigger);
}

void BattleTriggersController::HandleEndPathTriggers(UnitModel& unit) {
    if (unit.tag == 0) return;
    ForEach([&](BattleTrigger& trigger) {
        if (trigger.data->type != END_PATH || std::erase(trigger.units, &unit) == 0) return;
        // The unit has just been taken off the list, so with ALL_UNITS and three units only the
        // third arrival fires.
        if (!trigger.data->HasMask(ALL_UNITS) || trigger.units.empty()) HandleTrigger(trigger);
    });
}

void BattleTriggersController::CheckTapTriggers(const Vec2& levelPoint) {
    // One tap fires the trigger with the nearest unit or marker, and all that react to any of theirs.
    BattleTrigger* nearest = nullptr;
    float nearestDistanceSq = std::numeric_limits<float>::max();
    ForEach([&](BattleTrigger& trigger) {
        if (trigger.data->type != TAP) return;
        // True means that the trigger fires whatever else is near. Otherwise it only competes:
        // with squared distances of 400 and 900 the first one wins, and on a tie the one found
        // earlier.
        const auto check = [&](const Vec2& point, float radiusSq, TriggerMask firesAlways) {
            const float distanceSq = Geometrics::AsqDist(levelPoint, point);
            if (distanceSq >= radiusSq) return false;
            if (trigger.data->HasMask(firesAlways)) return true;
            if (distanceSq < nearestDistanceSq) {
                nearestDistanceSq = distanceSq;
                nearest = &trigger;
            }
            return false;
        };
        const bool firesByUnit = std::ranges::any_of(trigger.units, [&](const UnitModel* unit) {
            return check(unit->LevelPosition() + unit->Type().touchPt, UNIT_TEST_RADIUS_SQ, ALL_UNITS);
        });
        const bool firesByMarker = std::ranges::any_of(trigger.markers, [&](const LevelItemMarker* marker) {
            return check(marker->position, SquareOfRadius(*marker), ALL_MARKERS);
        });
        if (firesByUnit || firesByMarker) HandleTrigger(trigger);
    });
    // Waits until all have been compared. If an action of the walk has disarmed it meanwhile,
    // HandleTrigger ignores it.
    if (nearest) HandleTrigger(*nearest);
}

// --- Units that come and go

void BattleTriggersController::AddUnit(UnitModel& unit) {
    if (unit.tag == 0) return;
    for (const auto& trigger : triggers_) {
        if (trigger->data->unitTags.Contains(unit.tag)) trigger->units.push_back(&unit);
    }
}

void BattleTriggersController::AddUnitToDeadTriggers(UnitModel& unit) {
    if (unit.tag == 0) return;
    for (const auto& trigger : triggers_) {
        const bool isWatched = trigger->data->type == DEAD && trigger->data->unitTags.Contains(unit.tag);
        // CheckDeadTrigger may have removed the unit, so it is added again if it is absent. A
        // second entry would count its death twice.
        if (isWatched && std::ranges::count(trigger->units, &unit) == 0) trigger->units.push_back(&unit);
    }
}

void BattleTriggersController::ProcessUnitsToErase(const std::vector<UnitModel*>& units) {
    for (const auto& trigger : triggers_) {
        // Removal fires nothing; it only stops the unit from holding up a trigger that waits for
        // all. Other types keep it, since they may still ask about its death or last position.
        if (trigger->data->type != END_PATH) continue;
        std::erase_if(trigger->units, [&](UnitModel* unit) { return std::ranges::count(units, unit) > 0; });
    }
}

}  // namespace Qarn
