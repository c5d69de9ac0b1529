#pragma once

#include <string>
#include <utility>

#include "levels/locations/BattleLocation.h"

namespace Qarn {

// A scene that the player watches. It costs nothing and earns nothing.
class CutSceneLocation final : public BattleLocation {
public:
    explicit CutSceneLocation(std::string levelFilePath) : levelFilePath_(std::move(levelFilePath)) {}

    BattleLocationType Type() const override { return BattleLocationType::Test; }
    const std::string& LevelFilePath() const override { return levelFilePath_; }
    LevelDifficulty Difficulty() const override { return LevelDifficulty::Normal; }

private:
    const std::string levelFilePath_;
};

}  // namespace Qarn
