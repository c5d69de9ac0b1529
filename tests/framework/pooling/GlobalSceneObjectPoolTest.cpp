#include "framework/pooling/GlobalSceneObjectPool.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "support/TemporaryFolder.h"

namespace Brimwick::ObjectPooling {
namespace {

using Engine::SceneObject;

class GlobalSceneObjectPoolTest : public testing::Test {
protected:
    GlobalSceneObjectPoolTest() {
        content_.Write("templates/Coin.xml", R"(<template position="1 2"/>)");
        coin = Engine::Template::Load("Coin");
    }

    Engine::TemporaryFolder content_;
    Engine::App app{{.contentFolder = content_.Path()}};
    SceneObject& home = SceneObject::Create("Pool").Add<GlobalSceneObjectPool>().Object();
    Engine::Template coin;
};

TEST_F(GlobalSceneObjectPoolTest, LendsObjects) {
    SceneObject& purse = SceneObject::Create("Purse");
    purse.SetLocalPosition({10, 10, 0});
    SceneObject& object = GetPooled(coin, &purse);
    EXPECT_TRUE(object.IsActive());
    EXPECT_EQ(object.Parent(), &purse);
    EXPECT_EQ(object.LocalPosition(), Engine::Vec3(1, 2, 0));

    for (int times = 0; times < 2; ++times) {
        ReturnPooled(object);
        EXPECT_FALSE(object.IsActive());
        EXPECT_EQ(object.Parent(), &home);
    }
    EXPECT_EQ(&GetPooled(coin), &object);
    ReturnPooled(purse);
    EXPECT_TRUE(purse.IsActive());

    ReturnPooledAll(coin);
    EXPECT_FALSE(object.IsActive());
    EXPECT_EQ(home.Children().size(), 20u);
}

TEST_F(GlobalSceneObjectPoolTest, ReplacesWhatWasDestroyed) {
    for (bool returnAll : {false, true}) {
        SceneObject& purse = SceneObject::Create("Purse");
        for (int i = 0; i < 20; ++i) GetPooled(coin, &purse);
        DestroyNow(purse);
        if (returnAll) ReturnPooledAll(coin);
        EXPECT_TRUE(GetPooled(coin).IsActive());
    }
}

}  // namespace
}  // namespace Brimwick::ObjectPooling
