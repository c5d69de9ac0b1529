/*
 * Checks how damage is read from rows, reduced by resistance, drawn at random and combined. A
 * damage has a base and a random part for each type, and an interval if it is dealt over time. The
 * random generators have fixed seeds, so that the averages come out the same in each run.
 */
#include "combat/Damage.h"

#include <gtest/gtest.h>

#include "support/Row.h"

namespace Qarn {
namespace {

TEST(Damage, ReadsRowsWhoseTypesAddUp) {
    struct Case {
        const char* row;
        // After the keyword come groups of type, base and random part: 0 10 0 and 0 5 2 add up to
        // 15 and 2. With idamage, the interval stands in front of the groups.
        Damage expected;
    };
    for (const auto& [row, expected] : {
             Case{"damage 0 10 0 0 5 2", Damage(DamageType::PHYSICAL, 15, 2)},
             Case{"idamage 4 1 10 5", Damage(DamageType::MAGIC, 10, 5, 4)},
             Case{"damage 7 10 5 2 1 0", Damage(DamageType::POISON, 1, 0)},      // there is no type 7
             Case{"damage 0 10", Damage()}, Case{"idamage 0 1 10 5", Damage()},  // can't be spread over no time
         }) {
        EXPECT_EQ(Damage(Row(row)), expected) << row;
    }
    // Rows give percentages, and 25 + 25 become 0.5.
    EXPECT_EQ(Resistance(Row("resist 2 25 2 25"))[DamageType::POISON], 0.5f);
}

TEST(Damage, ResistanceAndPierceDecideWhatAHitTakes) {
    struct Case {
        // Pierce is taken off the resistance, but not below 0: 0.8 - 0.5 leaves 0.3, so 70 of 100
        // get through, while 0.3 - 0.5 counts as 0.
        float resistance, pierce, expected;
    };
    Engine::Random random(1);
    for (const auto& [resistance, pierce, expected] : {
             Case{0, 0.5f, 100}, Case{0.8f, 0.5f, 70}, Case{0.3f, 0.5f, 100}, Case{1, 0, 0},
             Case{-0.5f, 0.5f, 150},  // pierce doesn't touch a weakness
         }) {
        const auto values = [](float value) {
            Resistance table;
            table[DamageType::MAGIC] = value;
            return table;
        };
        EXPECT_NEAR(
            Damage::CalculateDamage(Damage(DamageType::MAGIC, 100, 0), values(pierce), values(resistance), 0, random),
            expected, 0.001f)
            << resistance << ' ' << pierce;
    }
    // A negative hit must not heal.
    EXPECT_EQ(Damage::CalculateDamage(Damage(DamageType::PURE, -5, 0), {}, {}, 0, random), 0);
}

TEST(Damage, LuckDrawsTheRandomPart) {
    const auto average = [](float luck) {
        Engine::Random random(5);
        float sum = 0;
        for (int i = 0; i < 4000; ++i) {
            sum += Damage::CalculateDamage(Damage(DamageType::PHYSICAL, 0, 12), {}, {}, luck, random);
        }
        return sum / 4000;
    };
    // An even draw from 0 to 12 has the mean 6. Full luck gives 8, the mean of the larger of two
    // draws, and full bad luck 4, that of the smaller.
    EXPECT_NEAR(average(0), 6, 0.2);
    EXPECT_NEAR(average(1), 8, 0.2);
    EXPECT_NEAR(average(-1), 4, 0.2);
}

TEST(Damage, SumsLastAsLongAsTheLongerPart) {
    const Damage a(DamageType::MAGIC, 4, 2, 4), b(DamageType::MAGIC, 8, 0, 4);
    EXPECT_EQ(a + b, Damage(DamageType::MAGIC, 12, 2, 4));
    // The interval is blended to 2, not 4: half of each is 2, and the longer of two equal parts is
    // 2.
    EXPECT_EQ(LerpUnclamped(a, b, 0.5f), Damage(DamageType::MAGIC, 6, 1, 2));
    // Magic has the larger base, 5 against 4, but with its random part physical can reach 8.
    EXPECT_EQ((Damage(DamageType::MAGIC, 5, 0) + Damage(DamageType::PHYSICAL, 4, 4)).GetDamageType(),
              DamageType::PHYSICAL);
}

}  // namespace
}  // namespace Qarn
