/*
 * Reads the settings of an arena and of its enemy bands from rows of a table, and derives the
 * arena's difficulty from its points. Rows can have different lengths: values are read strictly in
 * order, and groups that a short row lacks keep what they had.
 */
#include "levels/waves/ArenaLevelData.h"

#include <algorithm>

#include "engine/base/Numbers.h"
#include "framework/Logging.h"
#include "levels/ReadSeconds.h"
#include "shell/utils/MathUtils.h"

namespace Qarn {

std::int32_t ArenaLevelData::Points() const { return MathUtils::LegacyClamp(pointsBase, pointsMin, pointsMax); }

float ArenaLevelData::Difficulty() const {
    const std::int32_t range = pointsMax - pointsMin;
    // Points of 150 between 100 and 300 give 0.25. Without a range there is nothing to divide by,
    // and the difficulty is 1.
    return range >= 1 ? static_cast<float>(Points() - pointsMin) / static_cast<float>(range) : 1;
}

void ReadValue(RowReader& row, ArenaLevelData& arena) {
    arena.activated = true;
    // Taken before anything is read, so the limits below refer to the length of the whole row. An
    // empty row means an endless arena.
    const int count = row.Left();
    arena.isEndless = count == 0;
    if (count >= 2) {
        arena.wavesMin = row.Int();
        arena.wavesMax = row.Int();
        constexpr std::int32_t MAX_WAVES = 1000;
        if (arena.wavesMin > MAX_WAVES) {
            Brimwick::Logging::LogErrorFormat("An arena can't have {0} waves", arena.wavesMin);
            arena.wavesMin = 0;
        }
    }
    if (count >= 8) {
        for (std::int32_t* value :
             {&arena.pointsBase, &arena.pointsMin, &arena.pointsMax, &arena.factorLoss, &arena.factorWin}) {
            *value = row.Int();
        }
        arena.exponent = row.Float();
    }
    if (count >= 9) {
        // A seed of 0 or less is read, too, so that the next value comes from the right column,
        // but the arena keeps its seed.
        if (const std::int32_t seed = row.Int(); seed > 0) arena.seed = seed;
    }
    if (count >= 10) arena.allEnemies = row.Int();
    if (count >= 11) arena.timing = ReadSeconds(row);
}

void ReadValue(RowReader& row, BandSetupLevelData& setup) {
    constexpr float WEIGHT_FLOAT_TO_INT_MULTIPLIER = 10;  // weights have one decimal
    constexpr std::int32_t MAX_WEIGHT = 1'000'000;        // so that the sum of all weights is a number, too
    // A weight of 2.5 becomes 25, and a negative one 0.
    setup.weight = std::clamp(Engine::ToInt(row.Float() * WEIGHT_FLOAT_TO_INT_MULTIPLIER), 0, MAX_WEIGHT);
    setup.requireKnown = row.Int() != 0;
    ReadValue(row, setup.bandFileNames);
}

}  // namespace Qarn
