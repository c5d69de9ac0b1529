/*
 * Plays the same twenty seconds of battle under different conditions and compares how the units
 * end up. The seed may change the outcome; the frame rate and pauses mustn't. The state of the
 * battle therefore has to advance in a way that doesn't depend on the length of a frame.
 */
#include "battle/units/UnitModsController.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

class UnitFightTest : public BattleTest {
protected:
    // Lets units of all families fight heroes for twenty seconds. Returns how each enemy and hero has fared.
    std::string Fight(std::int32_t seed, int framesPerSecond, bool pauses = false) {
        StartRows(Road, {}, seed);
        fight->StartFirstWave();
        std::vector<const UnitModel*> units;
        for (const UnitType* type : {&ranger, &templar}) {
            for (const float x : {300, 500, 700}) units.push_back(&Defender(*type, {x, 400}));
        }
        float offset = -20;
        for (const char* type : {"mino/grunt", "mino/captain", "mino/shaman", "wolf/runner", "bee/worker",
                                 "iron/bulwark", "yeti/brute", "wolf/runner", "mino/grunt"}) {
            // Adds before it passes the value, so the offsets run from -15 to 25.
            units.push_back(&Walker(TypeOf(type), {.offset = offset += 5}));
        }
        for (int frame = 0; frame < 20 * framesPerSecond; ++frame) {
            // Tied to the time and not to a fixed frame: this is frame 300 at 60 frames per second
            // and frame 100 at 20.
            if (frame == 5 * framesPerSecond)
                fight->ModsController().AddModSpeed(*fight->UnitsController().Enemies()[0], -0.5f, 3);
            if (pauses && frame % framesPerSecond == 0) {
                fight->PauseBattle();
                // Time goes on for the app while the battle is paused, 0.14 seconds in each second
                // of battle.
                for (int i = 0; i < 7; ++i) app.Step(1.0f / 50);
                fight->UnpauseBattle();
            }
            app.Step(1.0f / static_cast<float>(framesPerSecond));
        }
        std::string result;
        for (const UnitModel* unit : units) {
            // fmt writes a float with the digits needed to read it back exactly, so equal texts
            // mean equal values.
            result +=
                fmt::format("{} {} {}\n", unit->CurrentHealth(), unit->LevelPosition().x, unit->LevelPosition().y);
        }
        return result;
    }

    const UnitType ranger = UnitType::FuseEvolveLoad("ranger", 1, 1, 1, 0);
    const UnitType templar = UnitType::FuseEvolveLoad("templar", 1, 1, 1, 0);
};

TEST_F(UnitFightTest, EndsTheSameAtAnyFrameRate) {
    const std::string result = Fight(7, 60);
    EXPECT_EQ(Fight(7, 60), result);
    EXPECT_EQ(Fight(7, 20), result);
    EXPECT_EQ(Fight(7, 60, /*pauses=*/true), result);
    // Another seed has to differ, or the equalities above would prove little.
    EXPECT_NE(Fight(8, 60), result);
}

}  // namespace
}  // namespace Qarn
