/*
 * Tests how row files get into the text cache, under which keys, and how they are parsed from the
 * cache or straight from the content folder, at once or in the background. Texts must be loaded
 * into the cache before they can be parsed from it or included by a "use" row. The collector joins
 * the tokens of each row with "|", so the tests can compare the order of rows across includes.
 */
#include "data/rowformat/ZothgridFileLoader.h"

#include <gmock/gmock.h>

#include <stdexcept>
#include <string>

#include "cards/FuseEvolvePaths.h"
#include "data/rowformat/ResourcesCache.h"
#include "support/Await.h"
#include "support/CapturedLog.h"
#include "support/RowCollector.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using testing::ElementsAre;
using testing::StartsWith;
using testing::ThrowsMessage;

// The order of members matters: app needs the folder's path, and as members are destroyed in
// reverse, the folder outlives it.
class RowFilesTest : public testing::Test {
protected:
    Engine::TemporaryFolder content;
    Engine::CapturedLog log;
    Engine::App app{{.contentFolder = content.Path()}};
    RowCollector parser;
};

TEST_F(RowFilesTest, TextsHaveTheExpectedKeys) {
    for (const char* file : {"cards/equipment/ring.txt", "cards/spell/meteor.txt", "cards/tower/archer_1.txt",
                             "cards/unit/templar.txt", "cards/upgrade/hero.txt", "unitData/wolf/runner.txt",
                             "slug/meteor.slug.txt", "worldmap/hills.txt", "worlds/forest.txt"}) {
        content.Write(file, "");
    }
    ResourcesCache::LoadAllTextAssets();
    ResourcesCache::LoadWorldMapTextAsset("worlds/forest");
    ResourcesCache::LoadWorldMapTextAsset("worlds/forest");
    ResourcesCache::LoadTextAsset("hero", "cards/upgrade/hero");
    // The folders unitData and slug are left out of the keys, so unitData/wolf/runner.txt becomes
    // wolf/runner. Other files keep their path without the extension, and "hero" is the key given
    // explicitly above.
    for (const char* key :
         {"cards/equipment/ring", "cards/spell/meteor", "cards/tower/archer_1", "cards/unit/templar",
          "cards/upgrade/hero", "wolf/runner", "meteor.slug", "worldmap/hills", "worlds/forest", "hero"}) {
        EXPECT_TRUE(ResourcesCache::HasTextAsset(key)) << key;
        ResourcesCache::RemoveTextAsset(key);
        EXPECT_FALSE(ResourcesCache::HasTextAsset(key)) << key;
    }
    EXPECT_EQ(log.Take(), "");
    // The loop has already removed this key, so a second removal only logs.
    ResourcesCache::RemoveTextAsset("hero");
    EXPECT_EQ(log.Take(), "Failed to remove text asset for key hero from resources cache.\n");

    EXPECT_THROW(ResourcesCache::LoadWorldMapTextAsset("worlds/none"), std::runtime_error);
    EXPECT_FALSE(ResourcesCache::HasTextAsset("worlds/none"));
}

TEST_F(RowFilesTest, CachedTextsIncludeOthers) {
    // An include is refused only while the same text is still open further up the chain. Thus
    // archer can use common twice, and each time deep gives score, then common gives cost, while
    // the loops inside deep are logged and skipped.
    content.Write("cards/tower/archer.txt", "use common\nrange 170\nuse common");
    content.Write("slug/common.txt", "use deep\ncost 60");
    content.Write("slug/deep.txt", "use common\nuse deep\nscore 1");
    content.Write("slug/broken.txt", "a\nuse none\nb");
    content.Write("slug/user.txt", "use broken");
    ResourcesCache::LoadAllTextAssets();

    ZothgridFileLoader::ParseFromResourcesCache(FuseEvolvePaths::GetTextAssetPath(CardGroup::TOWER, "archer"), parser);
    EXPECT_THAT(parser.rows, ElementsAre("score|1", "cost|60", "range|170", "score|1", "cost|60"));
    EXPECT_THAT(log.Take(), StartsWith("cards/tower/archer:1: common:1: deep:1: \"common\" includes itself\n"
                                       "cards/tower/archer:1: common:1: deep:2: \"deep\" includes itself\n"
                                       "cards/tower/archer:3: common:1: deep:1: "));

    parser.rows.clear();
    EXPECT_THAT([&] { ZothgridFileLoader::ParseFromResourcesCache("user", parser); },
                ThrowsMessage<std::runtime_error>("user:1: broken:2: there is no cached text \"none\""));
    // Rows before the failing include have already reached the parser and are not taken back.
    EXPECT_THAT(parser.rows, ElementsAre("a"));
    EXPECT_EQ(log.Take(), "user:1: broken:2: Failed to get text asset for text asset key: none\n");

    // The last argument drops the parsed text from the cache afterwards, but not the texts that it
    // includes.
    ZothgridFileLoader::ParseFromResourcesCache("common", parser, true);
    EXPECT_FALSE(ResourcesCache::HasTextAsset("common"));
    EXPECT_TRUE(ResourcesCache::HasTextAsset("deep"));
}

TEST_F(RowFilesTest, OnlyCachedTextsHaveIncludes) {
    content.Write("hints/hints.txt", "use common\nhint 1");
    ZothgridFileLoader::ParseFromResources("hints/hints", parser);
    EXPECT_TRUE(Await(app, ZothgridFileLoader::ParseFromResourcesAsync("hints/hints", parser)));
    // Without the cache, "use" is a row like others. The list holds the two rows twice, once from
    // each call.
    EXPECT_THAT(parser.rows, ElementsAre("use|common", "hint|1", "use|common", "hint|1"));

    const auto isMissing = ThrowsMessage<std::runtime_error>("Failed to load resources for path hints/none");
    EXPECT_THAT([&] { ZothgridFileLoader::ParseFromResources("hints/none", parser); }, isMissing);
    EXPECT_THAT([&] { Await(app, ZothgridFileLoader::ParseFromResourcesAsync("hints/none", parser)); }, isMissing);
}

TEST_F(RowFilesTest, CachedTextsAreParsedInTheBackground) {
    content.Write("slug/arrow.txt", "use bomb\ntime 2");
    content.Write("slug/bomb.txt", "time 1");
    content.Write("slug/broken.txt", "time 3\nuse none");
    ResourcesCache::LoadSlugTextAssets();

    const auto parsed = ZothgridFileLoader::ParseFromResourcesCacheAsync("arrow", parser);
    // The text is removed while its parsing may still be under way, which must not disturb the
    // result.
    ResourcesCache::RemoveTextAsset("arrow");
    EXPECT_TRUE(Await(app, parsed));
    EXPECT_THAT(parser.rows, ElementsAre("time|1", "time|2"));
    log.Take();

    // Here a failure is logged and reported as false instead of thrown, and the text is dropped
    // from the cache even so.
    EXPECT_FALSE(Await(app, ZothgridFileLoader::ParseFromResourcesCacheAsync("broken", parser, true)));
    EXPECT_THAT(log.Take(), testing::EndsWith("Failed to read broken: broken:2: there is no cached text \"none\"\n"));
    EXPECT_FALSE(ResourcesCache::HasTextAsset("broken"));
}

}  // namespace
}  // namespace Qarn
