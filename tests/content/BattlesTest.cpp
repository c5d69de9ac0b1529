#include "engine/files/Assets.h"
#include "support/BattleTest.h"
#include "support/SensiblePlayer.h"

namespace Qarn {
namespace {

// Plays the game's own levels.
class ShippedBattles : public BattleTest, public testing::WithParamInterface<LevelDifficulty> {
protected:
    // Returns new cards, or better ones for a level that is made for them.
    std::vector<BattleCard> DeckFor(std::int32_t difficultyRating) {
        constexpr std::int32_t CardsOfADeck = 6, LastRank = 3, LastLevel = 30;
        std::int32_t rank = 1, level = 1;
        while (NewCard(CardGroup::TOWER, "archer", rank, level).Score() < difficultyRating / CardsOfADeck) {
            if (rank == LastRank && level == LastLevel) break;
            if (++level > 10 * rank) {
                level = 1;
                ++rank;
            }
        }
        std::vector<BattleCard> deck;
        for (const char* tower : {"archer", "cannon", "mage"}) {
            deck.emplace_back(NewCard(CardGroup::TOWER, tower, rank, level));
        }
        for (const char* hero : {"templar", "ranger"}) {
            deck.emplace_back(NewCard(CardGroup::UNIT, hero, rank, level));
        }
        return deck;
    }

    void Start(const std::string& name) {
        const auto location = std::make_shared<TestBattleLocation>("level/" + name, GetParam());
        auto level = LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle);
        const std::int32_t difficultyRating = level->DifficultyRating();
        fight->InitAndRenderLevel(std::move(level), location, 1);
        fight->StartFight(DeckFor(difficultyRating));
    }
    bool IsRunning() const { return !fight->BattleEnded() && fight->BattleTime() < 1200; }
};

TEST_P(ShippedBattles, AreWonByASensiblePlayerAndLostByAnIdleOne) {
    for (const auto& [name, text] : Engine::Assets::Texts("level")) {
        Start(name);
        SensiblePlayer player(*fight);
        while (IsRunning()) {
            player.Act();
            Step(1);
        }
        EXPECT_TRUE(fight->BattleEnded()) << name;
        EXPECT_GT(fight->CurrentLife(), 0)
            << name << " was lost in wave " << fight->WaveController().CurrentWaveIndex() + 1;

        Start(name);
        CallWave();
        while (IsRunning()) Step(1);
        EXPECT_EQ(fight->CurrentLife(), 0) << name;
    }
}
INSTANTIATE_TEST_SUITE_P(Difficulties, ShippedBattles, testing::ValuesIn(Engine::Enum::Values<LevelDifficulty>()),
                         [](const auto& test) { return std::string(Engine::Enum::Name(test.param)); });

}  // namespace
}  // namespace Qarn
