#pragma once

#include <string>
#include <utility>

#include "levels/locations/BattleLocation.h"

namespace Qarn {

// A scene that the player watches. It costs nothing and earns nothing.
class CutSceneLocation final : public BattleLocation {
public:
    explicit CutSceneLocation(std::string levelFilePath) : BattleLocation(std::move(levelFilePath)) {}

    BattleLocationType Type() const override { return BattleLocationType::Test; }
    LevelDifficulty Difficulty() const override { return LevelDifficulty::Normal; }
};

}  // namespace Qarn
