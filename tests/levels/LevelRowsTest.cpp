/*
 * Parses rows of the level format straight into a LevelData, without the loader, and checks what
 * the rows for the look, items, waves, triggers, groups and markers become. Read adds to the one
 * level of the fixture, so a second call in a test works on what the first one left.
 * PostprocessParse follows the parsing where a test looks at the totals in AutoPickInfo. Rows that
 * can't be used are left out, some with a message in the log, and the other rows still count.
 */
#include <gmock/gmock.h>

#include "combat/units/UnitType.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/App.h"
#include "levels/LevelData.h"
#include "support/CapturedLog.h"
#include "support/Row.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class LevelRowsTest : public testing::Test {
protected:
    LevelRowsTest() {
        // Rows for items and groups refer to unit types by these names, so both files have to be
        // written and loaded before a test parses anything.
        content.Write("unitData/orc/grunt.txt", "velocity 50\nhealth 100\nresist 0 20\nfaction orc");
        content.Write("unitData/orc/boss.txt", "velocity 50\nhealth 900\nboss\ninvisible");
        ResourcesCache::LoadBestiaryUnitDataTextAssets();
    }
    const LevelData& Read(const std::string& rows) {
        ParseRows(level, rows);
        return level;
    }

    Engine::TemporaryFolder content;
    Engine::App app{{.contentFolder = content.Path()}};
    Engine::CapturedLog log;
    LevelData level{"level/first", LevelDifficulty::Normal};
};

TEST_F(LevelRowsTest, Look) {
    // Repeated keys differ: the second title replaces the first, while each sheet is added to the
    // list, under its file name without folder and ending.
    Read(
        "title FIRST\ntitle SECOND\nsheet art/level_12.png\nsheet meadow\nshadow 0.5 0 0\npath_footmark 255 0 0 300\n"
        "time 90 150.5f\nnight\ntone 1 0.5 0 0.4 3 1\nrain 300 0.5 1 2\nbackground 2 2 00010aFF\nroad ground/dirt 76\n"
        "show_new_unit_info 0\nwind 3\nuse common");
    EXPECT_EQ(level.TitleKey(), "SECOND");
    EXPECT_THAT(level.Sheets(), ElementsAre("level_12", "meadow"));
    EXPECT_EQ(level.Shadow(), (Engine::Color{0.5f, 0, 0, 1}));
    // 300 doesn't fit into a byte and wraps around to 300 - 256 = 44; it isn't limited to 255.
    EXPECT_EQ(level.PathFootmark(), (Engine::Color{1, 0, 0, 44 / 255.0f}));
    EXPECT_EQ(level.Time()->timeMax, 150.5f);
    EXPECT_TRUE(level.Night().activated);
    // The value for a night row without a number.
    EXPECT_EQ(level.Night().ambientLight, 0.5f);
    EXPECT_EQ(level.Tone()->layer, 3);
    EXPECT_EQ(level.Rain()->rainType, RainType::RAIN);
    // Two hexadecimal digits make one texture, in upper or lower case: 00, 01, 0a and FF. The 2 x
    // 2 cells have the indices 0 to 3, so index 4 gives -1.
    EXPECT_THAT(level.Background()->textures, ElementsAre(0, 1, 10, 255));
    EXPECT_EQ(level.Background()->GetTextureInIndex(4), -1);
    EXPECT_EQ(level.Road()->texture, "ground/dirt");
    EXPECT_EQ(level.Road()->width, 76);
    EXPECT_FALSE(level.ShowNewUnitInfo());
    EXPECT_EQ(log.Take(), "Not supported key use\n");

    // The same keys again for the same level. The tone row without a layer sets it to 0 instead of
    // keeping the 3 from above, and the fifth number of the rain row turns rain into snow.
    Read("night 0.25\ntone 1 0.5 0 0.4\nrain 300 0.5 1 2 1\nbackground 2 1 0g");
    EXPECT_EQ(level.Night().ambientLight, 0.25f);
    EXPECT_EQ(level.Tone()->layer, 0);
    EXPECT_EQ(level.Rain()->rainType, RainType::SNOW);
    EXPECT_EQ(log.Take(), "'0g' is no number of a background\nA background of 2 x 1 cells has 1 textures\n");
}

TEST_F(LevelRowsTest, Items) {
    const LevelItemsData& items = Read(
                                      "item sprite tree.png 120 340 2 1 0 45\n"
                                      "subitem spriter torch.scml torch idle 50 60 3 10 7 0\n"
                                      "subitem tower base.tow 10 10 1 0 0 0\n"
                                      "item marker 300 200 0 0 12 40\n"
                                      "item unit orc/grunt 100 100 1 5 enemy\n"
                                      "item tilemap 1 0 0 tileset/river 1 2 0 4 5 0 3 5 5 2")
                                      .Items();
    EXPECT_EQ(log.Take(), "");
    // Sprites and spriter animations share one list, in the order of the file, and subItem tells
    // whether a row began with subitem.
    const LevelItemHierarchical& tree = items.hierarchicalItems.at(0);
    EXPECT_EQ(tree.position, Engine::Vec2(120, 340));
    EXPECT_EQ(tree.depth, 2);
    EXPECT_TRUE(tree.flipX);
    EXPECT_FALSE(tree.flipY || tree.subItem);
    EXPECT_EQ(tree.rotation, 45);
    const LevelItemHierarchical& torch = items.hierarchicalItems.at(1);
    EXPECT_EQ(torch.scmlAnimName, "idle");
    // The flags are bits: 10 is 8 + 2, where 2 is flipY, as in the last number of the tilemap, and
    // 8 is antiscale. The tree has 1, which is flipX alone.
    EXPECT_TRUE(torch.flipY && torch.antiscale && torch.subItem);
    EXPECT_EQ(torch.tag, 7);
    EXPECT_EQ(items.towerItems.size(), 1);
    EXPECT_EQ(items.markerItems.at(0).radius, 40);
    EXPECT_EQ(items.unitItems.at(0).type->name, "orc/grunt");
    EXPECT_EQ(items.unitItems.at(0).tag, 5);
    EXPECT_EQ(items.tilemapItems.at(0).tilemap.tiles.at(1).x, 5);
    EXPECT_TRUE(items.tilemapItems.at(0).tilemap.tiles.at(1).flipY);

    // These rows join the items from above. Neither the item without any numbers nor wall.tow adds
    // to the tower slots, and the unknown orc/imp doesn't stop the rows after it.
    Read(
        "item tree\nitem tower wall.tow 0 0 0 0 0 0\nitem unit orc/imp 0 0 0 0 enemy\nitem unit orc/grunt 0 0 0 0 all");
    level.PostprocessParse();
    EXPECT_EQ(level.AutoPickInfo().towerSlots, 1);  // those from above
    EXPECT_EQ(level.AutoPickInfo().unitsInfo.totalPoints, 100);
}

TEST_F(LevelRowsTest, WavesAndTriggers) {
    // In a wave -1 ends a list: the first one defends the areas 4 and 7 and has the indicator 2.
    // In the second the areas end at once, and its indicators end with the row, without a -1.
    Read(
        "wave 20 1 0 4 7 -1 2 -1\nwave 15 0 0 -1 3\nwave 15\ntrigger unit_on 3 12 5 7 x 8 ; 2 ;\ntrigger fall 1 1 1 ; "
        ";");
    const BattleWaveData& wave = level.Waves().at(0);
    EXPECT_EQ(wave.timeDelta, 20);
    EXPECT_TRUE(wave.requireClear);
    EXPECT_THAT(wave.defendAreas, ElementsAre(4, 7));
    EXPECT_THAT(wave.indicators, ElementsAre(2));
    EXPECT_THAT(level.Waves().at(1).defendAreas, IsEmpty());
    EXPECT_THAT(level.Waves().at(1).indicators, ElementsAre(3));
    // The row says 15, but as nothing follows that number, the wave gets 30.
    EXPECT_EQ(level.Waves().at(2).timeDelta, 30);

    // The row with fall leaves no trigger behind.
    ASSERT_EQ(level.Triggers().size(), 1);
    const TriggerLevelData& trigger = level.Triggers()[0];
    EXPECT_EQ(trigger.type, TriggerType::UNIT_ON);
    EXPECT_EQ(trigger.actionTag, 12);
    EXPECT_TRUE(trigger.HasMask(TriggerMask::ALL_UNITS));
    EXPECT_FALSE(trigger.HasMask(TriggerMask::KEEP));
    // The first semicolon ends the unit tags and the second the marker tags. The x is no number
    // and is skipped, without losing the 8 behind it.
    EXPECT_THAT(trigger.unitTags, ElementsAre(7, 8));
    EXPECT_THAT(trigger.markerTags, ElementsAre(2));
}

TEST_F(LevelRowsTest, Groups) {
    constexpr const char* graph = "graph 0 0 0 1 0 1 255 1 100 0 1 0 0 2 255 2 200 0 1 0 1 255\n";
    // The first group stands before the wave, so it has nothing to join. Of the others, the ten
    // grunts, the five defenders and the boss remain; the rest name an unknown path, an unknown
    // type or too many units.
    constexpr const char* groups =
        "group enemy 0_2 orc/grunt 1 0 0 0 0 0 0 0 0\nwave 10 0 0 -1\n"
        "group enemy 0_2 orc/grunt 10 0 9 2 0 0 0 0 0\ngroup defender 0_2 orc/grunt 5 0 0 0 0 0 0 0 0\n"
        "group enemy 0_2 orc/boss 1 0 0 0 0 0 0 0 0\ngroup enemy 0_9 orc/grunt 1 0 0 0 0 0 0 0 0\n"
        "group enemy 0_2 orc/imp 1 0 0 0 0 0 0 0 0\ngroup enemy 0_2 orc/grunt 9000000 0 0 0 0 0 0 0 0";
    Read(std::string(graph) + "group_factors_normal 3\n" + groups);
    EXPECT_EQ(log.Take(),
              "A group has no wave before it\nThe walk graph has no path 0_9\n"
              "A group names the unknown unit type orc/imp\nA group can't have 9000000 units\n");
    level.PostprocessParse();
    const std::vector<SpawnUnitData>& spawns = level.Waves().at(0).spawns;
    // 10 + 5 + 1: the factor 3 in group_factors_normal changes nothing at Normal.
    ASSERT_EQ(spawns.size(), 16);
    EXPECT_EQ(spawns[5].type->name, "orc/boss");  // those who come first, in the order of the file
    // The grunts start at 9 and have nine gaps of 2 between them: 9 + 9 * 2 = 27. This puts them
    // behind the defenders and the boss, who come at 0.
    EXPECT_EQ(spawns[15].time, 27);
    EXPECT_EQ(spawns[15].path, level.GetPathway("0_2"));
    // The groups share one path, and the unknown 0_9 adds none.
    EXPECT_EQ(level.Paths().size(), 1);
    // The five defenders are grunts too, but they don't count as enemies.
    EXPECT_EQ(level.GetEnemyListing().At(spawns[15].type), 10);

    const AutoplayLevelInfoUnitsInfo& enemies = level.AutoPickInfo().unitsInfo;
    EXPECT_EQ(enemies.totalPoints, 2000);
    EXPECT_TRUE(enemies.IsResistant(DamageType::PHYSICAL));
    // Both come from the file of the boss, so a single unit is enough to set them.
    EXPECT_TRUE(enemies.hasBoss && enemies.hasInvisibleUnits);

    // Some groups only come at Normal, and others only at the higher difficulties.
    constexpr const char* different =
        "wave 10 0 0 -1\ngroup_normal enemy 0_2 orc/grunt 3 0 0 0 0 0 0 0 0\n"
        "group_harder enemy 0_2 orc/grunt 5 0 0 0 0 0 0 0 0";
    for (const auto difficulty : {LevelDifficulty::Normal, LevelDifficulty::Hard, LevelDifficulty::Nightmare}) {
        LevelData other("level/first", difficulty);
        ParseRows(other, std::string(graph) + different);
        EXPECT_EQ(other.Waves().at(0).spawns.size(), difficulty == LevelDifficulty::Normal ? 3 : 5);
    }

    // At higher difficulties more units come in the same time. The boss takes a factor, too, but stays alone.
    LevelData hard("level/first", LevelDifficulty::Hard);
    // The factors go to the usable groups in order, and the group before the wave takes none: 10 *
    // 1.5 = 15 enemies, 5 * 2 = 10 defenders, and one boss in spite of the 7.
    ParseRows(hard, std::string(graph) + "group_factors_hard 1.5 2 7\n" + groups);
    hard.PostprocessParse();
    const std::vector<SpawnUnitData>& more = hard.Waves().at(0).spawns;
    ASSERT_EQ(more.size(), 15 + 10 + 1);
    // Fifteen units have 14 gaps, each 2 / 1.5 or about 1.33 long, so the last one comes at about
    // 27.7, close to the 27 of Normal.
    EXPECT_FLOAT_EQ(more.back().time, 9 + 14 * 2 / 1.5f);
}

TEST_F(LevelRowsTest, Markers) {
    Read("item marker 0 0 0 0 1 10\nitem marker 50 0 0 0 2 0\nitem marker 90 0 0 0 3 0");
    Engine::Random random(1);
    // No marker has the tag 4, so the first result is the one with tag 1 and radius 10.
    const LevelItemMarker& area = *level.GetMarkersWithTags({1, 4}).at(0);
    for (int i = 0; i < 100; ++i) {
        // The area is an ellipse that reaches 10 to the sides but 7.5 up and down. The division
        // turns it into a circle of radius 1, and 1.001 leaves room for rounding.
        const Engine::Vec2 point = area.GetRandomPosition(random) / Engine::Vec2(10, 7.5f);
        EXPECT_LE(glm::dot(point, point), 1.001f);
    }
    // Each point takes two numbers of the generator, so that the rest of a battle doesn't depend on the points.
    Engine::Random same(1);
    for (int i = 0; i < 200; ++i) same.Next();
    EXPECT_EQ(random.Next(), same.Next());
    // With a radius of 0 the point is exactly the position of the marker.
    EXPECT_EQ(level.GetRandomMarkerWithTags({2}, random)->GetRandomPosition(random), Engine::Vec2(50, 0));
    // If no marker has one of the tags, the result is null, so callers have to check it.
    EXPECT_EQ(level.GetRandomMarkerWithTags({4}, random), nullptr);
}

}  // namespace
}  // namespace Qarn
