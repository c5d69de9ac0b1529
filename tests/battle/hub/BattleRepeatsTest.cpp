/*
 * Checks that a battle runs exactly the same whatever the frame rate, speed, pauses or earlier
 * restarts. Play() lets a scripted player act once per battle second, advances the app by the
 * frames that make up that second and records the state as a line of text. A first run gives the
 * expected record, and later runs on the same fight must reproduce it line by line. Between runs
 * the level is reset first and the fight is then started with the same deck.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "balance/Players.h"
#include "battle/hub/LifeController.h"
#include "battle/hub/ManaController.h"
#include "battle/slugs/SlugsController.h"
#include "engine/input/Keys.h"
#include "support/PlayersBattle.h"

namespace Qarn {
namespace {

// Plays whole battles through the calls that a player's touches make.
class BattleRepeatsTest : public testing::Test, protected PlayersBattle {
protected:
    // BETWEEN_FRAMES pauses by a direct call, BY_KEY with the back key in the middle of a step.
    enum class Pauses { NONE, BETWEEN_FRAMES, BY_KEY };

    // Returns a line for each second of the battle, with all that matters.
    std::vector<std::string> Play(float frameTime, float timescale = 1, Pauses pauses = Pauses::NONE) {
        fight->HandleFastForwardToggle(true, timescale);
        const auto player = BattlePlayer::Create(PlayStyle::CAREFUL, *fight);
        std::vector<std::string> seconds;
        // A battle that doesn't end is cut off after 600 seconds.
        while (!fight->BattleEnded() && seconds.size() < 600) {
            player->Act();
            // The frames in one second of battle: 60 at 1/60 and normal speed, 15 at 1/60 and four
            // times the speed, 20 at 1/20. The player thus acts at the same battle times at each
            // pace.
            int frames = static_cast<int>(std::lround(1 / frameTime / timescale));
            // Pauses in seconds 0, 7, 14 and so on.
            if (pauses != Pauses::NONE && seconds.size() % 7 == 0) {
                if (pauses == Pauses::BY_KEY) {
                    PressBack(frameTime);
                    --frames;  // the step in which the key comes is still played
                } else {
                    fight->PauseBattle();
                }
                EXPECT_TRUE(fight->BattlePaused());
                // None of these frames may move the battle on, or the record would shift.
                for (int i = 0; i < 30; ++i) app.Step(frameTime);
                if (pauses == Pauses::BY_KEY) PressBack(frameTime);
                while (pauses == Pauses::BY_KEY && fight->BattlePaused()) app.Step(frameTime);
                // Ends the pause made by the direct call; after the key the battle is already
                // running.
                fight->UnpauseBattle();
            }
            for (; frames > 0; --frames) app.Step(frameTime);
            // After the end the last projectiles land at the normal speed.
            if (!fight->BattleEnded()) seconds.push_back(Describe());
        }
        return seconds;
    }

    void PressBack(float frameTime) {
        // The press takes effect in the step that follows it.
        Engine::Keys::Press(Engine::Key::Back);
        app.Step(frameTime);
    }

    std::string Describe() const {
        // Numbers are written without rounding, so even a tiny drift makes two lines differ.
        std::string text = fmt::format("{} mana, {} lives, {} projectiles", fight->ManaController().CurrentMana(),
                                       fight->LifeController().CurrentLife(), fight->SlugsController().Count());
        for (const TowerModel& tower : fight->TowersController().Towers()) {
            text += fmt::format("; tower {}", tower.ReloadSeconds());
        }
        for (const BattleCard& card : fight->BattleCardsController().BattleCards()) text += card.Frozen() ? "F" : "-";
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

// Its waves are made up while it is played.
TEST_F(BattleRepeatsTest, AnEndlessBattleRepeatsAfterARestartInItsMiddle) {
    StartLevel("level/clan_shipwreck", deck);
    const auto expected = Play(1 / 60.0f);
    EXPECT_GT(expected.size(), 60);
    EXPECT_TRUE(fight->BattleEnded());
    fight->ResetLevelForBattleRestart();
    fight->StartFight(deck);
    CallWave();
    // Leaves the battle in its middle, with units, projectiles and timers that the restart has to
    // clear.
    Step(50);
    fight->ResetLevelForBattleRestart();
    fight->StartFight(deck);
    // Other frame times and speed on top of the restart: 15 frames of 1/30 at double speed also
    // make one second.
    EXPECT_TRUE(Play(1 / 30.0f, 2) == expected);
}

TEST_F(BattleRepeatsTest, ABattleEndsTheSameAtEachFrameRateAndSpeed) {
    StartLevel("level/two_roads", deck);
    const auto expected = Play(1 / 60.0f);
    EXPECT_GT(expected.size(), 60);
    EXPECT_TRUE(fight->BattleEnded());

    struct {
        const char* name;
        float frameTime, timescale;
        Pauses pauses;
    } const paces[] = {
        {"20 frames a second", 1 / 20.0f, 1, Pauses::NONE},
        {"four times as fast", 1 / 60.0f, 4, Pauses::NONE},
        {"with pauses", 1 / 30.0f, 2, Pauses::BETWEEN_FRAMES},
        {"with pauses in the middle of a step", 1 / 60.0f, 1, Pauses::BY_KEY},
    };
    for (const auto& pace : paces) {
        fight->ResetLevelForBattleRestart();
        fight->StartFight(deck);
        const auto seconds = Play(pace.frameTime, pace.timescale, pace.pauses);
        // Finds the first second that differs. If one record is just the beginning of the other,
        // one side stands at its end and is printed as "nothing".
        const auto [difference, same] = std::ranges::mismatch(seconds, expected);
        EXPECT_TRUE(seconds == expected) << pace.name << ", after " << difference - seconds.begin() << " seconds:\n"
                                         << (difference == seconds.end() ? "nothing" : *difference) << "\n"
                                         << (same == expected.end() ? "nothing" : *same);
    }

    StartLevel("level/two_roads", deck, 2);
    // Shows that the record is fine enough to tell two battles apart; otherwise the matches above
    // would mean little.
    EXPECT_NE(Play(1 / 60.0f), expected) << "with another seed";
}

// All abilities act at the same towers, cards and heroes, also while others die, and a restart comes in between.
TEST_F(BattleRepeatsTest, SpecialEnemiesLeaveNothingBehind) {
    // Starts with 1000 hearts, so enemies that get through don't end the battle early.
    std::string rows = std::string(Road) + "hearts_normal 1000\nwave 1 0 0 1 -1 0 -1\n";
    for (const char* enemy :
         {"iron/foreman", "undead/witch", "undead/ghost", "orc/admiral", "orc/mortar", "orc/poacher", "yeti/old_yeti",
          "yeti/troll", "bee/queen", "bee/hornet", "wolf/ember", "wolf/howler", "mino/captain", "boar/king"}) {
        rows += fmt::format("group enemy 0_1 {} 2 0 0 3 0 0 20 0 0\n", enemy);
    }
    StartRows(rows, deck);
    const auto expected = Play(1 / 60.0f);
    EXPECT_TRUE(fight->BattleEnded());
    // Breaks off two battles at different moments, so that different abilities are under way when
    // the restart comes.
    for (const int seconds : {7, 15}) {
        fight->ResetLevelForBattleRestart();
        fight->StartFight(deck);
        CallWave();
        Step(static_cast<float>(seconds));
    }
    fight->ResetLevelForBattleRestart();
    fight->StartFight(deck);
    // What either broken battle left behind would show up here as a difference.
    EXPECT_EQ(Play(1 / 60.0f, 4), expected);
}

}  // namespace
}  // namespace Qarn
