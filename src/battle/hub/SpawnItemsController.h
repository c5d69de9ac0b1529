#pragma once

#include <span>
#include <vector>

#include "combat/SpawnUnitData.h"

namespace Qarn {

class FightController;

// The units that are still to come, apart from those of the waves: from summoners, projectiles and dying units. Their
// times are those of the battle's clock.
class SpawnItemsController {
public:
    explicit SpawnItemsController(FightController& fight) : fight_(fight) {}

    void AddSpawnItem(const SpawnUnitData& item) { AddSpawnItems({&item, 1}); }
    void AddSpawnItems(std::span<const SpawnUnitData> items);
    std::size_t ItemsCount() const { return spawnItems_.size(); }

    void UpdateTick();
    void ResetBattle() { spawnItems_.clear(); }

private:
    FightController& fight_;
    std::vector<SpawnUnitData> spawnItems_;  // the next one is the last
};

}  // namespace Qarn
