/*
 * Reads the head of a wave from its row and sorts the spawns that other code appends to it.
 */
#include "levels/BattleWaveData.h"

#include <algorithm>

#include "framework/Logging.h"
#include "levels/ReadSeconds.h"

namespace Qarn {

namespace {

std::vector<std::int32_t> ReadNodes(RowReader& row) {
    std::vector<std::int32_t> nodes;
    while (row.HasMore()) {
        const std::int32_t node = row.Int();
        // Without a -1 the list runs to the end of the row.
        if (node < 0) break;
        nodes.push_back(node);
    }
    return nodes;
}

}  // namespace

void BattleWaveData::Parse(RowReader& row) {
    if (row.Left() < 4) return Brimwick::Logging::LogErrorFormat("A wave needs at least 4 numbers");
    timeDelta = ReadSeconds(row);
    requireClear = row.Int() & 1;
    // Skipped, or the number would become the first of `defendAreas`.
    row.Int();
    defendAreas = ReadNodes(row);
    indicators = ReadNodes(row);
}

void BattleWaveData::SortSpawns() { std::ranges::stable_sort(spawns, {}, &SpawnUnitData::time); }

}  // namespace Qarn
