#include <fmt/format.h>

#include "balance/Players.h"
#include "battle/hub/LifeController.h"
#include "battle/slugs/SlugsController.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

// Plays whole battles through the calls that a player's touches make.
class BattleRepeatsTest : public BattleTest {
protected:
    // Returns a line for each second of the battle, with all that matters.
    std::vector<std::string> Play(float frameTime, float timescale = 1, bool pauses = false) {
        fight->HandleFastForwardToggle(true, timescale);
        const auto player = BattlePlayer::Create(PlayStyle::CAREFUL, *fight);
        std::vector<std::string> seconds;
        while (!fight->BattleEnded() && seconds.size() < 600) {
            player->Act();
            if (pauses && seconds.size() % 7 == 0) {
                fight->PauseBattle();
                for (int i = 0; i < 10; ++i) app.Step(frameTime);
                fight->UnpauseBattle();
            }
            for (int frames = static_cast<int>(std::lround(1 / frameTime / timescale)); frames > 0; --frames) {
                app.Step(frameTime);
            }
            seconds.push_back(Describe());
        }
        return seconds;
    }

    std::string Describe() const {
        std::string text = fmt::format("{} mana, {} lives, {} projectiles", fight->CurrentMana(), fight->CurrentLife(),
                                       fight->SlugsController().Count());
        for (const auto* units : {&fight->UnitsController().Enemies(), &fight->UnitsController().Defenders()}) {
            for (const UnitModel* unit : *units) {
                text += fmt::format("; {} {} {} {}", unit->Type().name, unit->LevelPosition().x,
                                    unit->LevelPosition().y, unit->CurrentHealth());
            }
        }
        return text;
    }

    const std::vector<BattleCard> deck = DeckFor(0);
};

TEST_F(BattleRepeatsTest, ABattleEndsTheSameAtEachFrameRateAndSpeed) {
    StartLevel("level/two_roads", deck);
    const auto expected = Play(1 / 60.0f);
    EXPECT_GT(expected.size(), 60);
    EXPECT_TRUE(fight->BattleEnded());

    struct {
        const char* name;
        float frameTime, timescale;
        bool pauses;
    } const paces[] = {
        {"20 frames a second", 1 / 20.0f, 1, false},
        {"four times as fast", 1 / 60.0f, 4, false},
        {"with pauses", 1 / 30.0f, 2, true},
    };
    for (const auto& pace : paces) {
        fight->ResetLevelForBattleRestart();
        fight->StartFight(deck);
        const auto seconds = Play(pace.frameTime, pace.timescale, pace.pauses);
        const auto [difference, same] = std::ranges::mismatch(seconds, expected);
        EXPECT_TRUE(seconds == expected) << pace.name << ", after " << difference - seconds.begin() << " seconds:\n"
                                         << (difference == seconds.end() ? "nothing" : *difference) << "\n"
                                         << (same == expected.end() ? "nothing" : *same);
    }

    StartLevel("level/two_roads", deck, 2);
    EXPECT_NE(Play(1 / 60.0f), expected) << "with another seed";
}

}  // namespace
}  // namespace Qarn
