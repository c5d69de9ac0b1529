/*
 * Writes three small object lists into a temporary content folder and checks which objects,
 * anchors and messages come out. A second test parses tile rows directly, without a folder.
 */
#include "levels/SpriteObjectsData.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "map/Tilemap.h"
#include "support/CapturedLog.h"
#include "support/Row.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

TEST(SpriteObjectsData, ReadsKeywordsInAnyOrder) {
    const Engine::TemporaryFolder content;
    // The unknown word sparkle stands before mapnode and level; the single expected message shows
    // that reading goes on after it.
    content.Write("sheet/objects.txt",
                  "house.png 0.5 0 glow flip_shadow fx/house.png house_flip.png 0.4 0.1 sparkle mapnode level");
    // The second dragonboat_flags2.png row must not replace the first: it is looked up as
    // dragonboat_flags3.png below. Five numbers follow the rotator's sprite, and the last is the
    // period, 5.
    content.Write("scml/objects.txt",
                  "dragonboat_flags2.png 2 0\ndragonboat_flags2.png 3 0\nhouse.png 1 1\nmill/mill/turn 0 0 rotator "
                  "sails.png 1 2 3 4 5 pulse");
    content.Write("spell/objects.txt", "");
    const Engine::App app({.contentFolder = content.Path()});
    Engine::CapturedLog log;
    const SpriteObjectsData objects;
    EXPECT_EQ(log.Take(), "sheet/objects:1: Not supported key sparkle\n");
    EXPECT_EQ(objects.GetSpriteObject("house"), nullptr);
    EXPECT_EQ(objects.GetSpriteObject("house.png")->anchor, Engine::Vec2(1, 1));
    EXPECT_FALSE(objects.GetSpriteObject("house.png")->hasGlow);  // the last file replaces the object
    EXPECT_EQ(objects.GetSpriteObject("dragonboat_flags2.png")->anchor, Engine::Vec2(2, 0));
    EXPECT_EQ(objects.GetSpriteObject("dragonboat_flags3.png")->anchor, Engine::Vec2(3, 0));
    EXPECT_EQ(objects.GetSpriteObject("mill/mill/turn")->rotatorPeriod, 5);
    EXPECT_TRUE(objects.GetSpriteObject("mill/mill/turn")->hasPulse);
}

TEST(Tileset, NumbersItsTilesWithoutTheSheet) {
    Tileset tileset;
    ParseRows(tileset, "bank 2\nplist tiles/river.png water\nreed");
    EXPECT_EQ(tileset.Spritesheet(), "river");
    EXPECT_EQ(tileset.GetTile(1)->sprite, "reed");
    // With reed as tile 1, the next number and a negative one lie outside and must give null.
    EXPECT_EQ(tileset.GetTile(2), nullptr);
    EXPECT_EQ(tileset.GetTile(-1), nullptr);
}

}  // namespace
}  // namespace Qarn
