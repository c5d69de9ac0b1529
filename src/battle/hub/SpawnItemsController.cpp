#include "battle/hub/SpawnItemsController.h"

#include <algorithm>

#include "battle/hub/BattleTimer.h"
#include "battle/hub/FightController.h"
#include "battle/units/UnitsController.h"

namespace Qarn {

void SpawnItemsController::AddSpawnItems(std::span<const SpawnUnitData> items) {
    for (const SpawnUnitData& item : items) {
        // Units of the same time enter in the order in which they were added.
        const auto position = std::ranges::lower_bound(spawnItems_, item.time, std::greater(), &SpawnUnitData::time);
        spawnItems_.insert(position, item);
    }
}

void SpawnItemsController::UpdateTick() {
    while (!spawnItems_.empty() && fight_.BattleTimer().BattleTime() > spawnItems_.back().time) {
        const SpawnUnitData item = spawnItems_.back();
        spawnItems_.pop_back();
        fight_.UnitsController().Dispatch(item);
    }
}

}  // namespace Qarn
