/*
 * Takes objects made from a template out of a global pool and gives them back. The pool is a
 * component in the scene, and objects at rest are inactive children of its object. GetPooled and
 * ReturnPooled are free functions, so the fixture has to add that component before a test calls
 * them.
 */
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
        coin = Engine::Template::Require("Coin");
    }

    // Must precede the app, whose initialiser uses the path.
    Engine::TemporaryFolder content_;
    Engine::App app{{.contentFolder = content_.Path()}};
    SceneObject& poolObject = SceneObject::Create("Pool").Add<GlobalSceneObjectPool>().Object();
    Engine::Template coin;
};

TEST_F(GlobalSceneObjectPoolTest, GivesObjectsAndTakesThemBack) {
    SceneObject& parent = SceneObject::Create("Purse");
    parent.SetLocalPosition({10, 10, 0});
    SceneObject& object = GetPooled(coin, &parent);
    EXPECT_TRUE(object.IsActive());
    EXPECT_EQ(object.Parent(), &parent);
    // The position from the template is local to the new parent, so the parent's 10, 10 is not
    // added or removed.
    EXPECT_EQ(object.LocalPosition(), Engine::Vec3(1, 2, 0));

    // Returning an object a second time changes nothing.
    for (int times = 0; times < 2; ++times) {
        ReturnPooled(object);
        EXPECT_FALSE(object.IsActive());
        EXPECT_EQ(object.Parent(), &poolObject);
    }
    EXPECT_EQ(&GetPooled(coin), &object);
    // An object that did not come from the pool is left as it is.
    ReturnPooled(parent);
    EXPECT_TRUE(parent.IsActive());

    ReturnPooledAll(coin);
    EXPECT_FALSE(object.IsActive());
    // Objects for a template are made in advance, 20 here, and the returned one is among them.
    EXPECT_EQ(poolObject.Children().size(), 20u);
}

TEST_F(GlobalSceneObjectPoolTest, ReplacesDestroyedObjects) {
    for (bool returnAll : {false, true}) {
        SceneObject& parent = SceneObject::Create("Purse");
        // Destroying the parent takes the 20 pooled objects with it. The pool must then hand out a
        // living one, also when ReturnPooledAll ran over the destroyed ones first.
        for (int i = 0; i < 20; ++i) GetPooled(coin, &parent);
        DestroyNow(parent);
        if (returnAll) ReturnPooledAll(coin);
        EXPECT_TRUE(GetPooled(coin).IsActive());
    }
}

}  // namespace
}  // namespace Brimwick::ObjectPooling
