#pragma once

#include <cstdint>
#include <vector>

#include "combat/BattleNumbers.h"
#include "combat/SpawnUnitData.h"
#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

// A wave of enemies.
struct BattleWaveData {
    float timeDelta = Constants::WaveLevel::DEFAULT_TIME_DELTA;  // seconds until the wave starts by itself
    bool requireClear = false;  // the wave waits until the enemies of the one before it are gone
    // Nodes of the walk graph: where enemies have to be stopped, and where the wave is announced.
    std::vector<std::int32_t> defendAreas, indicators;
    std::vector<SpawnUnitData> spawns;  // in the order of their times

    // "wave 25 1 0 4 7 -1 2 -1": seconds, bits (1 is `requireClear`), a number without meaning, and the two lists of
    // nodes, each ended by -1.
    void Parse(RowReader& row);
    // Units of the same time keep their order.
    void SortSpawns();
};

}  // namespace Qarn
