#pragma once

#include <algorithm>
#include <limits>
#include <utility>

#include "cards/equipment/EquipmentSetup.h"
#include "combat/units/UnitType.h"
#include "levels/locations/BattleLocation.h"

namespace Qarn {

// Any level, as its file describes it. For tests, and to try out levels.
class TestBattleLocation final : public BattleLocation {
public:
    explicit TestBattleLocation(std::string levelFilePath, LevelDifficulty difficulty = LevelDifficulty::Normal,
                                std::int32_t arenaRngSeed = 1,
                                std::int32_t avatarLevel = std::numeric_limits<std::int32_t>::max())
        : BattleLocation(std::move(levelFilePath)),
          difficulty_(difficulty),
          arenaRngSeed_(arenaRngSeed),
          avatarLevel_(avatarLevel) {}

    // Returns the avatar of players who come to a level with this rating.
    static UnitType AvatarFor(std::int32_t difficultyRating, const EquipmentSetup& equipment = {}) {
        constexpr std::int32_t RatingOfFirstLevel = 300, RatingPerLevel = 75;
        const std::int32_t level = std::max((difficultyRating - RatingOfFirstLevel) / RatingPerLevel, 1);
        return UnitType::CreateAvatarUnit(level, equipment);
    }

    // Returns how many cards they have in their deck.
    static std::int32_t DeckSizeFor(std::int32_t difficultyRating) {
        return std::clamp(3 + difficultyRating / 250, 4, 7);
    }

    BattleLocationType Type() const override { return BattleLocationType::Test; }
    LevelDifficulty Difficulty() const override { return difficulty_; }
    std::int32_t ArenaRngSeed() const override { return arenaRngSeed_; }
    std::int32_t AvatarLevel() const override { return avatarLevel_; }

private:
    const LevelDifficulty difficulty_;
    const std::int32_t arenaRngSeed_, avatarLevel_;
};

}  // namespace Qarn
