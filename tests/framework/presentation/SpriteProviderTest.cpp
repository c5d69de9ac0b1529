/*
 * Resolves sprite names through a provider built from whole sheets or a collection that can also
 * list single sprites, and counts the loops of an animation. Sheets are text files in a temporary
 * folder, and ReadText turns comma-separated paths into the provider or collection.
 */
#include "framework/presentation/SpriteProvider.h"

#include <gmock/gmock.h>

#include <stdexcept>

#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "framework/presentation/SpriteAnim.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"

namespace Brimwick {
namespace {

class SpriteProviderTest : public testing::Test {
protected:
    SpriteProviderTest() {
        // Both sheets contain a coin, so a lookup by that name shows which one takes precedence.
        content.Write("ui.txt", "page ui.texture 8 8\ncoin 0 0 4 4 4 4 0 0 0.5 0.5 1 0 0 0 0\n");
        content.Write("shop/old.txt",
                      "page old.texture 8 8\nchest 0 0 4 4 4 4 0 0 0.5 0.5 1 0 0 0 0\n"
                      "coin 4 0 4 4 4 4 0 0 0.5 0.5 1 0 0 0 0\n");
    }

    Engine::TemporaryFolder content;
    Engine::App app{{.contentFolder = content.Path()}};
    Engine::CapturedLog log;
};

TEST_F(SpriteProviderTest, FindsSpritesByNameInOneSheetOrSeveral) {
    std::shared_ptr<const SpriteProvider> provider;
    ReadText("ui", provider);
    EXPECT_EQ(provider->GetSprite("coin"), Engine::Sprite::Find("ui/coin"));
    EXPECT_FALSE(provider->GetSprite("chest"));
    ReadText("ui, shop/old", provider);
    EXPECT_TRUE(provider->ContainsSprite("chest"));
    // The sheet listed first wins. Names are case-sensitive, and a path such as shop, which is a
    // folder and no sheet, is rejected.
    EXPECT_EQ(provider->GetSprite("coin"), Engine::Sprite::Find("ui/coin"));
    EXPECT_FALSE(provider->GetSprite("Coin"));
    EXPECT_THROW(ReadText("ui, shop", provider), std::invalid_argument);
}

TEST_F(SpriteProviderTest, ACollectionHasOnlyItsSprites) {
    SpriteCollection collection;
    // Entry 0 is a single sprite and entry 1 comes from a whole sheet. The chest shares a sheet
    // with entry 0 but was not listed, so looking it up logs an error and gives an empty sprite.
    ReadText("shop/old/coin, ui", collection);
    EXPECT_EQ(collection.GetSprite("coin"), Engine::Sprite::Find("shop/old/coin"));
    EXPECT_EQ(collection.GetSpriteByIndex(1), Engine::Sprite::Find("ui/coin"));
    EXPECT_THROW(collection.GetSpriteByIndex(2), std::out_of_range);
    EXPECT_FALSE(collection.GetSprite("chest"));
    EXPECT_EQ(log.Take(), "Failed to get sprite chest from sprite collection\n");
}

TEST_F(SpriteProviderTest, AnAnimationCallsBackAfterItsLastLoop) {
    auto& anim = Engine::SceneObject::Create("anim").Add<SpriteAnim>();
    int ends = 0;
    anim.Init(2, [&] { ++ends; });
    // With a count of 2 the first two ends are silent, the third calls back, and so does the
    // fourth.
    for (const int after : {0, 0, 1, 2}) {
        anim.HandleAnimationEnd();
        EXPECT_EQ(ends, after);
    }
    // Init without arguments drops the earlier callback, so ends stays at 2.
    anim.Init();
    anim.HandleAnimationEnd();
    EXPECT_EQ(ends, 2);
    anim.Init(1, [&] { ++ends; });  // and it can count again
    anim.HandleAnimationEnd();
    anim.HandleAnimationEnd();
    EXPECT_EQ(ends, 3);
}

}  // namespace
}  // namespace Brimwick
