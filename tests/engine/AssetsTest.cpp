/*
 * Checks how text files are found below a content folder, and how loaded assets are shared,
 * retried and released. The text tests write real files into a temporary folder. The asset tests
 * load Picture and Sheet through their static LoadAsset functions: a Picture awaits its Sheet, and
 * the test decides through Sheet::answer when that arrives or whether it fails.
 */
#include "engine/files/Assets.h"

#include <gmock/gmock.h>

#include "support/Await.h"
#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::FieldsAre;
using testing::IsEmpty;

TEST(Assets, FindsTextsByPathWithoutExtension) {
    const TemporaryFolder folder;
    folder.Write("secret.txt", "not for data files");
    folder.Write("content/GameConfigs/GameConfigVIP.json", "{}");
    folder.Write("content/slug/meteor.slug.txt", "row");
    folder.Write("content/slug/meteor.png", "picture");
    folder.Write("content/slug/empty.txt", "");
    App app({.contentFolder = folder.Path() + "/content"});

    // Only the last extension is left out of a path, so "slug/meteor" matches just the picture and
    // has no text, while an empty file gives an empty text. Paths that lead out of the content
    // folder find nothing, and neither does a name of 5000 characters, which must not throw.
    const struct {
        std::string path;
        std::optional<std::string> text;
    } cases[] = {
        {"GameConfigs/GameConfigVIP", "{}"},
        {"slug/meteor.slug", "row"},
        {"slug/meteor", {}},
        {"slug/empty", ""},
        {"slug", {}},
        {"../secret", {}},
        {"slug/../../secret", {}},
        {folder.Path() + "/secret", {}},
        {std::string(5000, 'x'), {}},
    };
    for (const auto& [path, text] : cases) {
        SCOPED_TRACE(path);
        EXPECT_EQ(Assets::FindText(path), text);
        EXPECT_EQ(Await(app, Assets::LoadText(path)), text);
    }
}

TEST(Assets, ReturnsAllTextsOfAFolderInOrder) {
    const TemporaryFolder folder;
    // Each file contains its own name, which shows that names and texts stay paired. Capitals sort
    // first, subfolders are included and the picture is left out.
    for (const char* name : {"b.txt", "a.xml", "below/c.json", "B.txt", "b.png"})
        folder.Write(std::string("wolf/") + name, name);
    App app({.contentFolder = folder.Path()});
    EXPECT_THAT(Await(app, Assets::LoadTexts("wolf")),
                ElementsAre(FieldsAre("B", "B.txt"), FieldsAre("a", "a.xml"), FieldsAre("b", "b.txt"),
                            FieldsAre("c", "below/c.json")));
    EXPECT_THAT(Assets::Texts("missing"), IsEmpty());
    EXPECT_THAT(Assets::Texts(".."), IsEmpty());
}

struct Sheet {
    static Promise<std::shared_ptr<const Sheet>> LoadAsset(std::string key) {
        loads.push_back(key);
        return answer;
    }

    static inline std::vector<std::string> loads;
    // Static, so it survives from test to test; set it before loading anything.
    static inline Promise<std::shared_ptr<const Sheet>> answer;
};

// Keeps the sheet that it belongs to loaded.
struct Picture {
    static Promise<std::shared_ptr<const Picture>> LoadAsset(std::string key) {
        // "animals/wolf" and "animals/bear" both lead to the sheet "animals".
        auto sheet = co_await Assets::Load<Sheet>(key.substr(0, key.find('/')));
        co_return std::make_shared<const Picture>(Picture{sheet});
    }
    std::shared_ptr<const Sheet> sheet;
};

TEST(Assets, LoadsSharedAssetsOnce) {
    App app;
    Sheet::loads.clear();
    // Still open, so all three loads are under way before the sheet arrives and have to share one
    // request.
    Sheet::answer = {};
    auto wolf = Assets::Load<Picture>("animals/wolf");
    auto bear = Assets::Load<Picture>("animals/bear");
    auto again = Assets::Load<Picture>("animals/wolf");
    Sheet::answer.Resolve(std::make_shared<const Sheet>());
    EXPECT_EQ(Await(app, wolf), Await(app, again));
    EXPECT_EQ(Await(app, wolf)->sheet, Await(app, bear)->sheet);
    EXPECT_EQ(Await(app, wolf), Await(app, Assets::Load<Picture>("animals/wolf")));
    EXPECT_THAT(Sheet::loads, ElementsAre("animals"));
}

TEST(Assets, TriesAgainAfterAFailure) {
    App app;
    Sheet::answer = Promise<std::shared_ptr<const Sheet>>::Rejected(std::runtime_error("unreadable"));
    EXPECT_THROW(Await(app, Assets::Load<Picture>("animals/wolf")), std::runtime_error);
    // A failure must not be remembered, or the second load would never see this answer.
    Sheet::answer = Promise<std::shared_ptr<const Sheet>>::Resolved(std::make_shared<const Sheet>());
    EXPECT_TRUE(Await(app, Assets::Load<Picture>("animals/wolf")));
}

TEST(Assets, UnloadsUnusedAssets) {
    App app;
    Sheet::answer = Promise<std::shared_ptr<const Sheet>>::Resolved(std::make_shared<const Sheet>());
    auto wolf = Await(app, Assets::Load<Picture>("animals/wolf"));
    // Drops the test's own reference, so that only the picture and the cache can keep the sheet
    // alive.
    Sheet::answer = {};
    const std::weak_ptr<const Sheet> sheet = wolf->sheet;
    Assets::UnloadUnused();
    wolf.reset();
    // Letting go of the picture frees nothing by itself, as the cache still holds it. The next
    // call has to release the picture and also the sheet it kept.
    EXPECT_FALSE(sheet.expired());
    Assets::UnloadUnused();
    EXPECT_TRUE(sheet.expired());
}

}  // namespace
}  // namespace Engine
