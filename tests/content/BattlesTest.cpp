/*
 * Plays the shipped levels from start to end with simulated players and checks who wins. Play
 * starts a level, lets a player of the given style act before each step and returns the lives that
 * are left. The other tests build on the same fixture: they compare difficulty ratings with the
 * decks of beginners, run all levels at each difficulty, and let autoplay repeat a battle after a
 * restart. The battle at hand is in fight, which StartLevel sets up, so it has to be called before
 * fight is read.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <span>

#include "balance/Players.h"
#include "battle/autoplay/AutoplayController.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/LifeController.h"
#include "battle/hub/ManaController.h"
#include "engine/files/Assets.h"
#include "screens/preparation/LevelPreparationPopup.h"
#include "support/CampaignLevels.h"
#include "support/PlayersBattle.h"

namespace Qarn {
namespace {

// Plays the game's own levels.
class FirstBattles : public testing::Test, protected PlayersBattle {
protected:
    // Returns the lives that are left, or none if the battle doesn't end.
    std::optional<std::int32_t> Play(const std::string& level, LevelDifficulty difficulty, PlayStyle style,
                                     std::int32_t seed = 1) {
        StartLevel("level/" + level, difficulty, seed);
        const auto player = BattlePlayer::Create(style, *fight);
        while (!fight->BattleEnded() && fight->BattleTimer().BattleTime() < 1200) {
            player->Act();
            Step(1);
        }
        // An optional without a value is neither greater than 0 nor equal to it, so a battle that
        // runs into the time limit fails the checks for a win and for a loss alike.
        return fight->BattleEnded() ? std::optional(fight->LifeController().CurrentLife()) : std::nullopt;
    }
};

TEST_F(FirstBattles, AreWonWithTheCardsOfANewPlayer) {
    isBeginner = true;
    for (const std::string& level : std::span(CampaignLevels()).first(10)) {
        EXPECT_GT(Play(level, LevelDifficulty::Normal, PlayStyle::CAREFUL), 0) << level;
    }
}

// After a boss, players catch their breath.
TEST_F(FirstBattles, DontLookHardAtTheBeginningOfALand) {
    for (const CampaignLand& land : CampaignLands()) {
        const std::string_view boss = BossBeforeLand(land.levels.front());
        // Without a boss before it, a land has no deck score to compare with.
        if (boss.empty()) continue;
        StartLevel("level/" + land.levels.front(), LevelDifficulty::Normal);
        const std::int32_t score = BeginnersDeckScoreAfter(boss), rating = fight->Level().DifficultyRating();
        EXPECT_NE(LevelPreparationPopup::GetDifficulty(static_cast<float>(score), rating),
                  LevelPreparationPopup::Difficulty::Hard)
            << land.levels.front() << " has the difficulty_rating " << rating << ", and players a deck of " << score;
    }
}

class ShippedBattles : public FirstBattles, public testing::WithParamInterface<LevelDifficulty> {};

TEST_P(ShippedBattles, AreWonByACarefulPlayerAndLostByAnIdleOne) {
    for (const auto& [name, text] : Engine::Assets::Texts("level")) {
        if (name == "opening") continue;  // the opening is only watched
        EXPECT_EQ(Play(name, GetParam(), PlayStyle::IDLE), 0) << name;
        // Asked after the idle battle, because fight holds the level that Play started last.
        // Endless levels must still be lost by an idle player.
        if (fight->Level().IsEndless()) continue;  // nobody wins these
        // Chance may cost a battle, but not three.
        constexpr std::int32_t Seeds[] = {1, 2, 3};
        // any_of stops at the first seed that wins. If none does, fight is still the battle of
        // seed 3, and the message names the wave of that one.
        EXPECT_TRUE(
            std::ranges::any_of(Seeds, [&](auto seed) { return Play(name, GetParam(), PlayStyle::CAREFUL, seed) > 0; }))
            << name << " was lost in wave " << fight->WaveController().CurrentWaveIndex() + 1;
    }
}

TEST_P(ShippedBattles, AutoplayPlaysARestartedBattleLikeANewOne) {
    constexpr std::int32_t Seeds = 1;
    picksDeck = true;
    for (const auto& [name, text] : Engine::Assets::Texts("level")) {
        if (name == "opening") continue;
        for (std::int32_t seed = 1; seed <= Seeds; ++seed) {
            // Runs the battle until it ends or reaches the given time. A restart turns autoplay
            // off, so it is turned on here for each run.
            const auto play = [&](float seconds) {
                fight->AutoplayController().SetAutoplayOn();
                while (!fight->BattleEnded() && fight->BattleTimer().BattleTime() < seconds) Step(1);
                return std::tuple(fight->BattleTimer().BattleTime(), fight->LifeController().CurrentLife(),
                                  fight->UsedCards().size(), fight->ManaController().CurrentMana());
            };
            StartLevel("level/" + name, GetParam(), seed);
            const auto outcome = play(1200);
            EXPECT_TRUE(fight->BattleEnded()) << name;
            StartLevel("level/" + name, GetParam(), seed);
            // Stops halfway, so that the restart has something to clear: a battle of 300 seconds
            // is left at 150. Getting the time by its type compiles only while it is the one float
            // in the tuple.
            play(std::get<float>(outcome) / 2);
            fight->ResetLevelForBattleRestart();
            EXPECT_FALSE(fight->AutoplayController().AutoplayEnabled());
            fight->StartFight(PickDeck(), &Avatar());
            // Time, lives, used cards and mana must match exactly, so whatever the first half
            // changed, random numbers included, must not affect the battle after the restart.
            EXPECT_EQ(play(1200), outcome) << name << ", seed " << seed;
        }
    }
}
INSTANTIATE_TEST_SUITE_P(Difficulties, ShippedBattles, testing::ValuesIn(Engine::Enum::Values<LevelDifficulty>()),
                         [](const auto& test) { return std::string(Engine::Enum::Name(test.param)); });

}  // namespace
}  // namespace Qarn
