#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/base/Random.h"
#include "levels/BattleWaveData.h"
#include "levels/waves/ArenaLevelData.h"
#include "levels/waves/BandsData.h"

namespace Qarn {

// A band that comes in a wave.
struct BandInstance {
    const Band* band = nullptr;
    std::vector<std::int32_t> numbers;  // of the units of each group
};

// Makes up waves from bands. A wave has points, which pay for the health of its units. The same state of the generator
// gives the same waves.
class BandManager {
public:
    using Paths = std::span<const std::shared_ptr<const Pathway>>;

    explicit BandManager(std::int32_t avatarLevel) : avatarLevel_(avatarLevel) {}

    // Adds the bands of a file that are meant for the player's level.
    void AppendBands(const std::string& fileName);
    const std::vector<const Band*>& Bands() const { return bands_; }

    // All waves of an arena. There has to be a path.
    std::vector<BattleWaveData> GenerateWaves(Engine::Random& random, Paths paths, std::int32_t powerLevel,
                                              const ArenaLevelData& arena) const;
    // A wave of an endless battle, which lasts `duration` seconds at most.
    BattleWaveData GenerateSingleWave(Engine::Random& random, Paths paths, std::int32_t powerLevel,
                                      std::int32_t waveNumber, std::int32_t points, float duration) const;
    // Spends the points of a wave. If its number is negative, it can have the bands of all waves.
    std::vector<BandInstance> GenerateBandInstances(Engine::Random& random, std::int32_t waveNumber,
                                                    std::int32_t points, float difficulty) const;

private:
    std::int32_t avatarLevel_;
    std::vector<const Band*> bands_;
};

}  // namespace Qarn
