#pragma once

#include <cstddef>
#include <vector>

#include "combat/FactionTypeUtils.h"
#include "levels/AutoPickLevelInfo.h"

namespace Qarn {

class LevelData;
class Pathway;
struct VersusAIHints;

// What auto-play has to expect from enemies.
struct AutoplayHints {
    bool resistPhysical = false, resistMagic = false, resistPoison = false;
    bool sniper = false;  // there is a boss
    FactionTypeMask factionMask = FactionTypeMask::NONE;

    // Returns how well a card suits the enemies: 1 for a card that is neither better nor worse against them.
    float CalcFactor(const VersusAIHints& card) const;
};

// The enemies of a level, path by path. Paths are known by their index in the level.
class AutoplayLevelInfo {
public:
    // The health of the enemies on each path; 0 where nobody comes.
    using PathPoints = std::vector<float>;

    AutoplayLevelInfo() = default;
    explicit AutoplayLevelInfo(const LevelData& level);

    // Returns an index past the last path for a unit that has none.
    static std::size_t IndexOf(const Pathway* path, const LevelData& level);

    // Returns how well a card suits the enemies of a path. Paths that the battle added count as average.
    float CalcFactor(std::size_t path, const VersusAIHints& card) const;
    const std::vector<PathPoints>& WavePoints() const { return wavePoints_; }

private:
    std::vector<AutoplayHints> autoplayHints_;
    std::vector<PathPoints> wavePoints_;
};

}  // namespace Qarn
