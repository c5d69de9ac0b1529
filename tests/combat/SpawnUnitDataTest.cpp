/*
 * Checks how a group from the level data becomes single units with a time, an offset and places on
 * the path, and how summoned groups take over values from their summoner. A row of text is parsed
 * into a group first, and CreateFromGroup then lays out its units. The formation and the flags are
 * packed into single numbers, which the tests put together bit by bit.
 */
#include "combat/SpawnUnitData.h"

#include <gmock/gmock.h>

#include "combat/SummonMinionsData.h"
#include "combat/units/UnitType.h"
#include "engine/App.h"
#include "levels/geometry/Pathway.h"
#include "support/Row.h"

namespace Qarn {

namespace {

using testing::ElementsAre;
using testing::FloatEq;

GroupLevelData Group(const std::string& row) {
    GroupLevelData group;
    group.Parse(Row(row));
    return group;
}

TEST(SpawnUnitData, GroupsMarchInRows) {
    const Engine::App app;
    // Four files with two steps, 12 wide
    const GroupLevelData group =
        Group("group enemy 0_1 orc/imp 8 " + std::to_string(4 | 2 << 4 | 12 << 8) + " 1 1 0 0 0 0 0");
    // The formation above packs files, steps and width into one number: 4 + 2 * 16 + 12 * 256 =
    // 3108.
    const Pathway path({{0, {5, 5}}, {1, {100, 0}}, {2, {200, 0}}});
    Engine::Random random(1);
    std::vector<float> times, offsets;
    const auto units = SpawnUnitData::CreateFromGroup(group, UnitType(), 3, path, 10, random);
    for (const SpawnUnitData& unit : units) times.push_back(unit.time);
    for (int i = 0; i < 4; ++i) offsets.push_back(units[i].offset);
    // The group begins 1 after the given 10. In a row of four, every other file comes half a
    // second later, and the next row follows after 1.
    EXPECT_THAT(times, ElementsAre(11, 11.5f, 11, 11.5f, 12, 12.5f, 12, 12.5f));
    // Four files over a width of 12 are 12 / 3 = 4 apart, centered on the path.
    EXPECT_THAT(offsets, ElementsAre(-6, FloatEq(-2), FloatEq(2), 6));
    // The offset isn't part of the spawn position, but it is part of the place to defend, where -6
    // appears as +6 on a path that runs to the right.
    EXPECT_EQ(units[0].spawnPos, Engine::Vec2(5, 5));
    EXPECT_EQ(units[0].defendPos, Engine::Vec2(200, 6));
    EXPECT_FLOAT_EQ(units[4].defendPos.x, 200 - 100 / 3.0f);  // later rows stand behind
}

TEST(SpawnUnitData, ChanceMakesLaterUnitsLateOnlyInIrregularGroups) {
    const Engine::App app;
    for (const bool irregular : {false, true}) {
        const GroupLevelData group =
            Group("group enemy 0_1 orc/imp 50 " + std::to_string(irregular << 19) + " 0 0 1 0 0 0 0");
        // Seeded anew for each round, so the flag is the only difference between the two.
        Engine::Random random(1);
        const auto units = SpawnUnitData::CreateFromGroup(group, UnitType(), 1, {}, 0, nullptr, 0, random);
        EXPECT_EQ(units.back().time > 10, irregular);
    }
}

TEST(SummonMinionsData, ReadsItsGroup) {
    const Engine::App app;
    const SummonMinionsData summon{Row("summon_minions self 8 group enemy 0_4 orc/imp 3 0 0 0.5 0 0 20 9 64")};
    // The words up to "group" belong to the summoning itself, the rest is read as an ordinary
    // group.
    EXPECT_EQ(summon.where, SummonMinionsWhere::SUMMON_MINIONS_SELF);
    EXPECT_EQ(summon.reload, 8);
    EXPECT_EQ(summon.group.bestiaryUnitTypeKey, "orc/imp");
    EXPECT_EQ(summon.group.tag, 9);
    EXPECT_TRUE(summon.group.HasFlag(GroupFlag::GROUP_BIT_INHERIT_OFFSET));
}

TEST(GroupLevelData, InheritsFromTheSummoner) {
    const Engine::App app;
    GroupLevelData group = Group("group enemy (null) orc/imp 3 0 0 0 0 5 6 7 120");  // flipped, and inherits all
    // The group's own offset 5, its spread 6 and its tag 7 all give way. The spread must become 0,
    // or the units would stray from the summoner's offset.
    group.ModifyFromUnit(/*isUnitFlipped=*/false, /*unitTag=*/9, /*unitOffset=*/-4);
    EXPECT_FALSE(group.HasFlag(GroupFlag::GROUP_BIT_FLIP));
    EXPECT_EQ(group.tag, 9);
    EXPECT_EQ(group.offset, -4);
    EXPECT_EQ(group.offsetRandom, 0);
}

}  // namespace
}  // namespace Qarn
