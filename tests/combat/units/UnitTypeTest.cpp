#include "combat/units/UnitType.h"

#include <gmock/gmock.h>

#include <limits>

#include "support/CapturedLog.h"
#include "support/Row.h"

namespace Qarn {
namespace {

using testing::FloatEq;

UnitType Read(const std::string& text) {
    UnitType unit;
    ParseRows(unit, text);
    return unit;
}

TEST(UnitType, LaterRowsChangeWhatTheyName) {
    Engine::CapturedLog log;
    const UnitType unit = Read(
        "health 50 100 20\nresist 0 20 0 30\nresist 0 10 1 5\nmultipliers mino 2\nmultipliers undead 3\n"
        "compact_offset 1 1\noffset 3 4\ncoins 5 6\naura_damage 5 10 2 0 7\ndisable_towers 90 0 5 8 frost\ntitle ORC\n"
        "faction none\nimmunity zap freeze\nversus_ai_hints sniper\ndeath_spawn group enemy 0_4 slime/small 3 0 0 0");
    EXPECT_EQ(unit.spawnHealth, 30);
    EXPECT_EQ(unit.health, 80);
    EXPECT_EQ(unit.fakeHealth, 20);
    EXPECT_THAT(unit.resist[DamageType::PHYSICAL], FloatEq(0.5f));  // never falls
    EXPECT_THAT(unit.resist[DamageType::MAGIC], FloatEq(0.05f));
    EXPECT_EQ(unit.factionMultipliers[FactionType::MINO], 1);
    EXPECT_EQ(unit.factionMultipliers[FactionType::UNDEAD], 3);
    EXPECT_EQ(unit.compactOffset, Engine::Vec2(3, 4));
    EXPECT_EQ(unit.manaBonusOnDefeat, 5);
    EXPECT_EQ(unit.manaBonusOnDefeatFinal, 6);
    EXPECT_EQ(unit.auraDamage, Damage(DamageType::MAGIC, 10, 2));  // the rest is no whole triple
    EXPECT_EQ(unit.disableTowersCap, std::numeric_limits<std::int32_t>::max());
    EXPECT_EQ(unit.disableTowersEffectName, "frost");
    EXPECT_EQ(unit.bestiaryTitlePluralKey, "ORC_PLURAL");
    EXPECT_EQ(unit.faction, FactionType::UNKNOWN);
    EXPECT_TRUE(unit.IsImmune(ImmunityType::FREEZE));
    EXPECT_FALSE(unit.IsImmune(ImmunityType::SPEED));
    EXPECT_TRUE(unit.versusAIHints.HasFlag(VersusAIMask::LAST_RESORT));  // which all have
    EXPECT_EQ(unit.deathSpawnGroup.value().bestiaryUnitTypeKey, "slime/small");
}

}  // namespace
}  // namespace Qarn
