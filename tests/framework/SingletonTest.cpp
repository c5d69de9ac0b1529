/*
 * Checks two kinds of singletons by what they write to a shared log. Bus and Manager are created
 * on first use and destroyed with the app, in reverse order. Panels and Tooltips are components:
 * the first one registered becomes the instance, outlives its scene, and later ones are removed.
 */
#include "framework/Singleton.h"

#include <gtest/gtest.h>

#include <optional>
#include <string>

#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "framework/SceneSingleton.h"

namespace Brimwick {
namespace {

using Engine::SceneObject;

// Shared by the tests, so each of them clears it before it starts.
std::string log;

struct Bus : Singleton<Bus> {
    Bus() { log += "bus "; }
    ~Bus() { log += "~bus "; }
    void Disconnect() { log += "disconnect "; }
};

struct Manager : Singleton<Manager> {
    // Asking for the Bus here creates it first, so it is destroyed after the Manager and the
    // reference holds throughout ~Manager.
    Manager() : bus(Bus::Instance()) { log += "manager "; }
    ~Manager() {
        // Instance() must still return this object while it is being destroyed.
        Instance().bus.Disconnect();
        log += "~manager ";
    }
    Bus& bus;
};

TEST(Singleton, LivesAsLongAsTheApp) {
    for (int run = 0; run < 2; ++run) {
        log.clear();
        {
            Engine::App app;
            EXPECT_EQ(&Manager::Instance(), &Manager::Instance());
        }
        // Checked after the block, because the app's end destroys both. The second run shows that
        // a new app gets new instances.
        EXPECT_EQ(log, "bus manager disconnect ~manager ~bus ");
    }
}

struct Panels : SceneSingleton<Panels> {
    void OnRegister() override { log += Object().Name() + " "; }
    // Writes "lost" if the instance was already cleared or replaced when the component is told.
    void OnUnregister() override { log += (Instance() == this ? "~" : "lost ") + Object().Name() + " "; }
};

class SceneSingletonTest : public testing::Test {
protected:
    SceneSingletonTest() { log.clear(); }
    // Optional, so that a test can end the app early and still read the log.
    std::optional<Engine::App> app{std::in_place};
};

TEST_F(SceneSingletonTest, KeepsTheFirstAcrossScenes) {
    EXPECT_EQ(Panels::Instance(), nullptr);
    SceneObject& holder = SceneObject::Create("holder");
    Panels& first = SceneObject::Create("first", &holder).Add<Panels>();
    SceneObject& other = SceneObject::Create("other");
    other.Add<Panels>();
    // The second component was removed and wrote nothing, so the reference that Add returned isn't
    // kept.
    EXPECT_EQ(other.Get<Panels>(), nullptr);
    EXPECT_EQ(Panels::Instance(), &first);

    Engine::Scenes::Unload(Engine::Scenes::Active());
    app->Step(0.1f);
    EXPECT_EQ(Panels::Instance(), &first);
    app.reset();
    EXPECT_EQ(log, "first ~first ");
}

struct Tooltips : SceneSingleton<Tooltips> {};

TEST_F(SceneSingletonTest, OneBelowAnotherKeepsItsPlace) {
    SceneObject& panels = SceneObject::Create("panels").Add<Panels>().Object();
    SceneObject& tooltips = SceneObject::Create("tooltips", &panels);
    tooltips.Add<Tooltips>();
    EXPECT_EQ(tooltips.Parent(), &panels);
}

TEST_F(SceneSingletonTest, OneOfSeveralInASceneSurvives) {
    SceneObject& root = SceneObject::Create("root");
    // Components below an inactive object don't register yet, so both can be added before one is
    // chosen.
    root.SetActive(false);
    SceneObject& late = SceneObject::Create("late", &root);
    SceneObject& early = SceneObject::Create("early", &root);
    // early was created and added last, but as the first sibling it registers first when root is
    // activated.
    early.SetSiblingIndex(0);
    late.Add<Panels>();
    early.Add<Panels>();
    EXPECT_EQ(Panels::Instance(), nullptr);
    root.SetActive(true);
    ASSERT_NE(Panels::Instance(), nullptr);
    EXPECT_EQ(log, "early ");

    DestroyNow(*Panels::Instance());
    EXPECT_EQ(Panels::Instance(), nullptr);
    // late lost its component when early won, so nothing took over and it needs a new one.
    late.Add<Panels>();
    EXPECT_EQ(log, "early ~early late ");
}

}  // namespace
}  // namespace Brimwick
