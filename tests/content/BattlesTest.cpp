#include "balance/Players.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/LifeController.h"
#include "engine/files/Assets.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

// Plays the game's own levels.
class ShippedBattles : public BattleTest, public testing::WithParamInterface<LevelDifficulty> {
protected:
    // Returns the lives that are left, or none if the battle doesn't end.
    std::optional<std::int32_t> Play(const std::string& level, PlayStyle style) {
        StartLevel("level/" + level, GetParam());
        const auto player = BattlePlayer::Create(style, *fight);
        while (!fight->BattleEnded() && fight->BattleTimer().BattleTime() < 1200) {
            player->Act();
            Step(1);
        }
        return fight->BattleEnded() ? std::optional(fight->LifeController().CurrentLife()) : std::nullopt;
    }
};

TEST_P(ShippedBattles, AreWonByACarefulPlayerAndLostByAnIdleOne) {
    for (const auto& [name, text] : Engine::Assets::Texts("level")) {
        if (name == "opening") continue;  // is only watched
        EXPECT_GT(Play(name, PlayStyle::CAREFUL), 0)
            << name << " was lost in wave " << fight->WaveController().CurrentWaveIndex() + 1;
        EXPECT_EQ(Play(name, PlayStyle::IDLE), 0) << name;
    }
}
INSTANTIATE_TEST_SUITE_P(Difficulties, ShippedBattles, testing::ValuesIn(Engine::Enum::Values<LevelDifficulty>()),
                         [](const auto& test) { return std::string(Engine::Enum::Name(test.param)); });

}  // namespace
}  // namespace Qarn
