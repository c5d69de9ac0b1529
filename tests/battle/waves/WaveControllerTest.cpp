/*
 * Drives battles from short wave rows, or from an endless level, and checks when waves start, what
 * an early call pays and when the battle ends. CallWave starts a wave by hand and Step moves the
 * clock, after which the tests read the wave index, the enemies, the mana and the lives. The order
 * of calls and steps matters, since the mana depends on how much time is left when the call is
 * made.
 */
#include "battle/waves/WaveController.h"

#include "battle/hub/BattleTimer.h"
#include "battle/hub/LifeController.h"
#include "battle/hub/ManaController.h"
#include "support/BattleTest.h"
#include "ui/bars/FloatingValue.h"

namespace Qarn {
namespace {

class WaveControllerTest : public BattleTest {
protected:
    // The last number of a group is 1 if the player can win without it.
    void StartWaves(const std::string& rows) { StartRows(Road + rows); }
    std::size_t Enemies() const { return fight->UnitsController().Enemies().size(); }
};

TEST_F(WaveControllerTest, TheFirstWaveWaitsForThePlayerAndTheNextComeByThemselves) {
    StartWaves(
        "wave 5 0 0 -1 -1\ngroup enemy 0_1 wolf/runner 2 0 0 1 0 0 0 0 1\n"
        "wave 3 0 0 -1 -1\n"
        "wave 4 0 0 -1 -1\ngroup enemy 0_1 wolf/runner 1 0 0 0 0 0 0 0 1\n");
    // These 20 seconds are four times the 5 of the first row, and still nothing starts without a
    // call.
    Step(20);
    EXPECT_EQ(Enemies(), 0);
    CallWave();
    // The group of two comes one second apart: one enemy is there after 0.5 seconds and the other
    // after 1.5.
    Step(0.5f);
    EXPECT_EQ(Enemies(), 1);
    Step(1);
    EXPECT_EQ(Enemies(), 2);
    Step(3.4f);  // the second wave has no enemies, so the third follows at once
    EXPECT_EQ(fight->WaveController().CurrentWaveIndex(), 2);
    EXPECT_EQ(Enemies(), 2);
    // The index is already 2 at 4.9 seconds after the call, but the enemy of that wave is not
    // there until this step, which ends at 5.3 seconds.
    Step(0.4f);
    EXPECT_EQ(Enemies(), 3);
}

TEST_F(WaveControllerTest, CallingAWaveEarlyBringsManaOnce) {
    StartWaves(
        "wave 30 0 0 -1 -1\ngroup enemy 0_1 wolf/runner 1 0 0 0 0 0 0 0 1\n"
        "wave 10 0 0 -1 -1\ngroup enemy 0_1 wolf/runner 1 0 0 0 0 0 0 0 1\n"
        "wave 10 1 0 -1 -1\ngroup enemy 0_1 wolf/runner 1 0 0 0 0 0 0 0 1\n");
    CallWave();
    EXPECT_EQ(fight->ManaController().CurrentMana(), 1000) << "for the first wave";
    Step(0.1f);
    // The moment on the battle clock at which the second wave would come by itself. The time left
    // until then is what an early call is paid for.
    const float secondWave = fight->WaveController().WaveTime();
    Step(2);
    fight->PauseBattle();
    CallWave();
    EXPECT_EQ(fight->ManaController().CurrentMana(), 1000) << "during a pause";
    fight->UnpauseBattle();
    fight->BattleTimer().SetStalled(true);
    CallWave();
    EXPECT_EQ(fight->ManaController().CurrentMana(), 1000) << "while the clock stands still";
    fight->BattleTimer().SetStalled(false);
    const float early = secondWave - fight->BattleTimer().BattleTime();
    EXPECT_TRUE(Shown<FloatingValue>().empty());
    CallWave();
    // The second call in a row must change nothing: there is one floating value, one payment and
    // one addition to the accumulated time.
    CallWave();
    EXPECT_EQ(Shown<FloatingValue>().size(), 1) << "the player sees the mana, also if auto-play has called";
    // The seconds saved are raised by 0.5, multiplied by 2 and topped up with 10, then cut to an
    // integer. If 7.9 seconds were left, this would be 8.4 * 2 + 10 = 26.8, so 26 mana.
    EXPECT_EQ(fight->ManaController().CurrentMana(), 1000 + static_cast<int>((early + 0.5f) * 2 + 10));
    EXPECT_EQ(fight->WaveController().AccumulatedCallEarlyTime(), early);
    Step(1);
    EXPECT_EQ(Enemies(), 2);
    // The third row differs from the second in its second number, 1 instead of 0. With two enemies
    // still on the field, this call brings nobody.
    CallWave();
    Step(1);
    EXPECT_EQ(Enemies(), 2) << "the third wave waits until the field is clear";
}

TEST_F(WaveControllerTest, AnEndlessBattleEndsWithTheLastLifeOnly) {
    StartLevel("level/clan_windmill");
    EXPECT_EQ(fight->WaveController().WaveCount(), 0);
    CallWave();
    Step(0.1f);
    const WaveController& waves = fight->WaveController();
    for (int wave = 1; wave <= 5; ++wave) {
        while (waves.CurrentWaveIndex() < wave) Step();
        ASSERT_TRUE(waves.CanCallWave()) << wave;
        const std::int32_t mana = fight->ManaController().CurrentMana();
        const float early = waves.WaveTime() - fight->BattleTimer().BattleTime();
        EXPECT_FLOAT_EQ(early, 15);
        CallWave();
        // With 15 seconds left this is 15.5 * 5 + 10 = 87.5, so 87 mana. The factor is 5 here, not
        // 2 as with the rows above.
        EXPECT_EQ(fight->ManaController().CurrentMana() - mana, static_cast<int>((early + 0.5f) * 5 + 10));
        // Nobody is left for a moment, but somebody always comes.
        for (UnitModel* enemy : fight->UnitsController().Enemies()) {
            enemy->HurtDirect(enemy->MaxHealth(), HurtType::MELEE, {});
        }
    }
    EXPECT_FALSE(fight->BattleEnded());
    // Nobody defends any more, so enemies get through until no life is left. The limit of 300
    // seconds keeps the loop from running forever if that doesn't happen.
    for (int seconds = 0; seconds < 300 && !fight->BattleEnded(); ++seconds) Step(1);
    EXPECT_TRUE(fight->BattleEnded());
    EXPECT_EQ(fight->LifeController().CurrentLife(), 0);
}

TEST_F(WaveControllerTest, TheBattleIsWonOnceAllEnemiesThatCountAreGone) {
    StartWaves(
        "wave 5 0 0 -1 -1\ngroup enemy 0_1 wolf/runner 1 0 0 0 0 0 0 0 0\n"
        "group enemy 0_1 wolf/runner 1 0 0 0 0 0 0 0 1\n");
    int lastBlows = 0;
    fight->LastEnemyKilled.Add([&](const UnitModel&) { ++lastBlows; });
    CallWave();
    Step(5);
    EXPECT_FALSE(fight->BattleEnded());
    // The blow itself reports the last enemy at once, but the victory waits for this delay: the
    // battle still runs after 2.9 seconds and is over after 3.1. The enemy of the optional group
    // doesn't hold it up.
    fight->WaveController().SetVictoryDelay(3);  // another death, which takes longer
    UnitModel& wolf = *fight->UnitsController().Enemies().front();
    wolf.HurtDirect(wolf.MaxHealth(), HurtType::MELEE, {});
    EXPECT_TRUE(wolf.Dead());
    EXPECT_EQ(lastBlows, 1);
    Step(2.9f);
    EXPECT_FALSE(fight->BattleEnded()) << "they still die";
    Step(0.2f);
    EXPECT_TRUE(fight->BattleEnded());
    EXPECT_EQ(fight->LifeController().GetStarsEarned(), 3);
}

TEST_F(WaveControllerTest, LostLivesCostStarsAndEndTheBattle) {
    // No loss gives 3 stars. Two stars need at least half of the lives, rounded down: 10 of 20 are
    // enough and 9 are not, while 2 of 5 are enough because 5 / 2 is 2. Damage beyond the last
    // life, 9 of 5, gives 0.
    struct {
        int maxLife, damage, stars;
    } const cases[] = {{20, 0, 3}, {20, 1, 2}, {20, 10, 2}, {20, 11, 1}, {5, 3, 2}, {5, 4, 1}, {5, 9, 0}};
    StartRows();
    for (const auto& test : cases) {
        LifeController lives(*fight);
        lives.Init(test.maxLife);
        lives.TakeDamage(test.damage);
        EXPECT_EQ(lives.GetStarsEarned(), test.stars) << test.damage << " of " << test.maxLife;
    }
    // The last case used up its lives, but the battle notices this in the next step and not inside
    // TakeDamage.
    EXPECT_FALSE(fight->BattleEnded());
    Step();
    EXPECT_TRUE(fight->BattleEnded());
}

}  // namespace
}  // namespace Qarn
