#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "combat/BattleNumbers.h"
#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

// "arena 10 10 3000 1000 5000 0 0 1.2 0 0 6": the waves of the level are made up from bands when a battle begins.
struct ArenaLevelData {
    bool activated = false;
    // Whether waves come until the player has no lives left: after a row without numbers, and in battles for a clan.
    bool isEndless = false;
    std::int32_t wavesMin = 0;                                  // number of waves
    std::int32_t pointsBase = 0, pointsMin = 0, pointsMax = 0;  // what the bands of the first wave may cost
    float exponent = 0;                                         // how fast this grows from wave to wave
    float timing = 0;  // pause after each band, in seconds, at the lowest difficulty; there is none at the highest
    float waveSeconds = Constants::WaveLevel::DEFAULT_TIME_DELTA;  // until the next wave comes

    // --- Without effect
    std::int32_t wavesMax = 0;
    std::int32_t factorLoss = 0, factorWin = 0;
    std::int32_t seed = 0;
    std::int32_t allEnemies = 0;

    // The base within its limits.
    std::int32_t Points() const;
    // From 0 with the fewest points to 1 with the most.
    float Difficulty() const;
};

// "bandsetup 0.5 0 herd swarm": files of bands from which the waves of an arena can be made. Each battle uses one
// setup.
struct BandSetupLevelData {
    std::int32_t weight = 0;    // how likely the setup is, compared with the others
    bool requireKnown = false;  // without effect
    std::vector<std::string> bandFileNames;

    std::int32_t Weight() const { return weight; }
};

// Values that a short row doesn't have stay as they are.
void ReadValue(RowReader& row, ArenaLevelData& arena);
void ReadValue(RowReader& row, BandSetupLevelData& setup);

}  // namespace Qarn
