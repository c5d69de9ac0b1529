#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

#include "engine/App.h"

namespace Engine {
namespace {

struct Teller : Component {
    void OnCreate() override { log += "create "; }
    void OnEnable() override { log += "enable "; }
    void OnStart() override { log += "start "; }
    void OnUpdate(float) override { log += "update "; }
    void OnDisable() override { log += "disable "; }
    void OnDestroy() override { log += "destroy "; }
    static inline std::string log;
};

TEST(SceneObject, LivesInOrder) {
    App app;
    Teller::log.clear();
    SceneObject& object = SceneObject::Create("Object");
    object.Add<Teller>();
    app.Step(0.1f);
    Destroy(object);
    app.Step(0.1f);
    EXPECT_EQ(Teller::log, "create enable start update update disable destroy ");
}

}  // namespace
}  // namespace Engine
