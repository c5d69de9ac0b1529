/*
 * Loads small scenes from a temporary folder and checks in which order scenes and objects come and
 * go, down to the end of the app. Components and handlers of scene events write to one string,
 * which tests take and empty as they go. Loading and unloading are requests that a later Step
 * carries out, and their results arrive through promises, so tests either step by hand or hand the
 * promise to Await along with the app. Several tests act inside handlers or OnDestroy, when a
 * scene is already half gone.
 */
#include "engine/scene/Scene.h"

#include <gmock/gmock.h>

#include <string>
#include <utility>

#include "engine/App.h"
#include "engine/files/Assets.h"
#include "engine/tween/Tween.h"
#include "support/Await.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

using testing::HasSubstr;

std::string events;

struct Resident : Component {
    void OnCreate() override { events += Object().Name() + ".create "; }
    void OnEnable() override { events += Object().Name() + ".enable "; }
    void OnStart() override { events += Object().Name() + ".start "; }
    void OnDestroy() override { events += Object().Name() + ".destroy "; }
};
// Lets the scene files below create the component by its name.
ENGINE_COMPONENT(Resident);

class SceneTest : public testing::Test {
protected:
    SceneTest() {
        events.clear();
        folder_.Write("scenes/Town.xml", R"(<scene>
            <node name="baker"><Resident/></node>
            <node name="smith"><Resident/></node>
        </scene>)");
        folder_.Write("scenes/Forest.xml", R"(<scene><node name="wolf"><Resident/></node></scene>)");
        Scenes::Loaded().Add([](Scene& scene, LoadMode) { events += scene.Name() + ".loaded "; });
        Scenes::Unloaded().Add([](Scene& scene) { events += scene.Name() + ".unloaded "; });
        Scenes::ActiveChanged().Add([](Scene*, Scene& to) { events += "active=" + to.Name() + " "; });
    }
    static std::string TakeEvents() { return std::exchange(events, {}); }

    // Declared before the app, which needs its path and is therefore also destroyed before the
    // folder.
    TemporaryFolder folder_;
    App app_{{.contentFolder = folder_.Path()}};
};

TEST_F(SceneTest, RaisesEventsOfALoadInOrder) {
    Scenes::Load("Town").Then([](Ref<Scene> scene) { events += scene->Name() + ".ready "; });
    EXPECT_EQ(TakeEvents(), "");
    app_.Step(0.1f);
    // The replaced first scene has no name, hence the bare ".unloaded". All objects are created
    // before the first is enabled, and the promise only settles after their starts.
    EXPECT_EQ(TakeEvents(),
              "active=Town .unloaded baker.create smith.create baker.enable smith.enable Town.loaded "
              "baker.start smith.start Town.ready ");
}

TEST_F(SceneTest, ASingleLoadReplacesAllButKeptObjects) {
    Await(app_, Scenes::Load("Town"));
    SceneObject& smith = *Scenes::Active().Roots()[1];
    Scenes::KeepAcrossLoads(smith);
    const Ref<SceneObject> baker = Scenes::Active().Roots()[0].get();
    TakeEvents();

    const Ref<Scene> forest = Await(app_, Scenes::Load("Forest"));
    // Town goes completely before the objects of Forest are created, and Forest is already active
    // when Town is unloaded. The kept smith causes no event.
    EXPECT_EQ(TakeEvents(),
              "baker.destroy active=Forest Town.unloaded wolf.create wolf.enable Forest.loaded wolf.start ");
    EXPECT_FALSE(baker);
    EXPECT_TRUE(smith.IsActive());
    EXPECT_EQ(Scenes::Find("Town"), nullptr);
    EXPECT_EQ(SceneObject::Create("new").GetScene(), forest);
}

TEST_F(SceneTest, ALoadFreesAssetsThatNobodyUsesAnyMore) {
    struct Picture {
        static std::shared_ptr<Picture> ReadAsset(const std::string&) { return std::make_shared<Picture>(); }
    };
    // A weak pointer doesn't own its picture, so nothing in this test keeps "old" alive, unlike
    // "used".
    const std::weak_ptr<Picture> old = Assets::Find<Picture>("old");
    const auto used = Assets::Find<Picture>("used");
    Await(app_, Scenes::Load("Town"));
    app_.Step(0.1f);
    EXPECT_TRUE(old.expired());
    // ReadAsset makes a new object each time, so equal pointers show that the picture wasn't read
    // again.
    EXPECT_EQ(Assets::Find<Picture>("used"), used);
}

TEST_F(SceneTest, AdditiveScenesCanBeUnloaded) {
    const Ref<Scene> town = Await(app_, Scenes::Load("Town"));
    const Ref<Scene> forest = Await(app_, Scenes::Load("Forest", LoadMode::Additive));
    EXPECT_EQ(&Scenes::Active(), town);
    Scenes::SetActive(*forest);
    TakeEvents();

    auto unloading = Scenes::Unload(*forest);
    EXPECT_EQ(TakeEvents(), "");
    Await(app_, unloading);
    EXPECT_EQ(TakeEvents(), "wolf.destroy active=Town Forest.unloaded ");
    // This was the last loaded scene. Another one has to take its place as the active scene, so
    // that new objects belong somewhere; the next load replaces it along with its objects.
    Await(app_, Scenes::Unload(*town));
    const Ref<SceneObject> homeless = &SceneObject::Create("nowhere else to go");
    EXPECT_EQ(Scenes::Active().Roots().size(), 1u);
    Await(app_, Scenes::Load("Town"));
    EXPECT_FALSE(homeless);
}

TEST_F(SceneTest, UnloadsEachSceneOnceButNoKeptObjects) {
    Await(app_, Scenes::Load("Town"));
    Scenes::KeepAcrossLoads(*Scenes::Active().Roots()[0]);
    const Ref<Scene> town = &Scenes::Active();
    TakeEvents();
    // Each scene is asked twice to unload before the Step, yet its events must come once.
    for (int i = 0; i < 2; ++i) {
        for (auto& scene : Scenes::All()) Scenes::Unload(*scene);
    }
    app_.Step(0.1f);
    EXPECT_EQ(TakeEvents(), "smith.destroy active= Town.unloaded ");
    EXPECT_FALSE(town);
    EXPECT_TRUE(Scenes::FindComponent<Resident>());
}

struct Phoenix : Component {
    void OnDestroy() override {
        events += Object().Name() + ".destroy ";
        // The new object has another name, so its own destruction creates nothing and the chain
        // ends.
        if (Object().Name() == "phoenix") SceneObject::Create("ashes").Add<Phoenix>();
    }
    void OnUpdate(float) override { events += Object().Name() + ".update "; }
};

TEST(AppEnd, DestroysAllObjectsAndKeptOnesLast) {
    events.clear();
    {
        App app;
        SceneObject& kept = SceneObject::Create("kept");
        kept.Add<Phoenix>();
        Scenes::KeepAcrossLoads(kept);
        SceneObject::Create("phoenix").Add<Phoenix>();
        // A shared pointer calls its deleter even for null, so this runs when the app lets go of
        // what it owns, after the kept objects are destroyed.
        App::Own(std::shared_ptr<void>(nullptr, [](void*) {
            events += Scenes::FindComponent<Phoenix>() ? "left over " : "none left ";
            // This object is still destroyed with the app. The tween must never play, not even in
            // the next app below.
            SceneObject::Create("late").Add<Phoenix>();
            Tween::Call(0, [] { events += "too late "; });
        }));
    }
    EXPECT_EQ(events, "phoenix.destroy ashes.destroy kept.destroy none left late.destroy ");
    App next;
    events.clear();
    next.Step(0.1f);
    EXPECT_EQ(events, "");
}

// Creates a new one whenever it is destroyed; if it `spreads`, alternately in the active scene and kept across loads.
struct Weed : Component {
    void OnDestroy() override {
        SceneObject& next = SceneObject::Create("weed");
        next.Add<Weed>().spreads = spreads;
        // A weed in the active scene leaves a kept one and a kept weed leaves one in the active
        // scene, so emptying either place refills the other.
        if (spreads && Object().GetScene() == &Scenes::Active()) Scenes::KeepAcrossLoads(next);
    }
    bool spreads = false;
};

TEST(AppEnd, ComesDespiteEndlessCreation) {
    // Declared outside the block to catch what the app logs while it ends.
    CapturedLog log;
    {
        App app;
        SceneObject::Create().Add<Weed>();
        Scenes::Unload(Scenes::Active());
        app.Step(0.1f);
        EXPECT_THAT(log.Take(), HasSubstr("'weed'"));
        SceneObject::Create().Add<Weed>().spreads = true;
    }
    EXPECT_THAT(log.Take(), HasSubstr("'weed'"));
}

struct Follower : Component {
    void OnDestroy() override { events += "left with " + Object().GetScene()->Name() + " "; }
};

TEST_F(SceneTest, AnUnloadedSceneExistsAsLongAsItsObjects) {
    Await(app_, Scenes::Load("Town"));
    SceneObject& baker = *Scenes::Active().Roots()[0];
    SceneObject& follower = SceneObject::Create("follower");
    follower.Add<Follower>();
    Scenes::KeepAcrossLoads(follower);
    // When this runs, the baker is destroyed and Town is unloaded. The follower joins them and is
    // destroyed as well, and since its OnDestroy reads the name of its scene, Town has to exist
    // until then.
    Scenes::Loaded().Add([&](Scene&, LoadMode) { follower.SetParent(&baker); });
    Scenes::Load("Forest");
    TakeEvents();
    app_.Step(0.1f);
    EXPECT_THAT(TakeEvents(), HasSubstr("left with Town"));
}

TEST_F(SceneTest, ObjectsFromAnUnloadedSceneMoveToTheActiveOne) {
    Await(app_, Scenes::Load("Town"));
    SceneObject& baker = *Scenes::Active().Roots()[0];
    SceneObject& follower = SceneObject::Create("follower");
    Scenes::KeepAcrossLoads(follower);
    Scenes::Loaded().Add([&](Scene& forest, LoadMode) {
        follower.SetParent(&baker);
        // Without a parent, the follower can't stay in the unloaded Town and becomes a root of the
        // active scene. Leaving the destroyed baker at once also saves it.
        follower.SetParent(nullptr);
        EXPECT_EQ(follower.GetScene(), &forest);
    });
    const Ref<SceneObject> left = &follower;
    Await(app_, Scenes::Load("Forest"));
    EXPECT_TRUE(left);
}

TEST_F(SceneTest, ObjectsMayDestroyThemselvesWhenTheyAreKept) {
    struct Coward : Component {
        void OnCreate() override { DestroyNow(Object()); }
    };
    SceneObject& cellar = SceneObject::Create();
    // Holds OnCreate back until KeepAcrossLoads takes the object out of the cellar, so that it is
    // destroyed in the middle of that call.
    cellar.SetActive(false);
    SceneObject& coward = SceneObject::Create("coward", &cellar);
    coward.Add<Coward>();
    const Ref<SceneObject> weak = &coward;
    Scenes::KeepAcrossLoads(coward);
    EXPECT_FALSE(weak);
}

TEST_F(SceneTest, OnlyALoadedSceneCanBeActive) {
    const Ref<Scene> town = Await(app_, Scenes::Load("Town"));
    Scenes::Unloaded().Add([](Scene& scene) {
        EXPECT_THROW(Scenes::SetActive(scene), std::invalid_argument);
        // Shows that the handler ran; the expectation in it would otherwise be skipped unnoticed.
        events += "refused ";
    });
    Await(app_, Scenes::Load("Forest"));
    EXPECT_THAT(TakeEvents(), HasSubstr("refused"));
    SceneObject& kept = SceneObject::Create();
    Scenes::KeepAcrossLoads(kept);
    // Kept objects have a scene too, but one that can't become active.
    EXPECT_THROW(Scenes::SetActive(*kept.GetScene()), std::invalid_argument);
}

TEST_F(SceneTest, OfTwoLoadsInAFrameTheLastOneWins) {
    CapturedLog log;
    Scenes::Load("Town");
    // Only the last request is carried out, even though the two before it name the same scene, and
    // `first` fails. Nobody waits for the load above, and the empty log shows that dropping it
    // isn't reported.
    const auto first = Scenes::Load("Town"), second = Scenes::Load("Forest");
    EXPECT_THROW(Await(app_, first), std::runtime_error);
    EXPECT_EQ(&Scenes::Active(), Await(app_, second));
    EXPECT_EQ(log.Take(), "");
}

TEST_F(SceneTest, AMissingSceneChangesNothing) {
    const Ref<Scene> town = Await(app_, Scenes::Load("Town"));
    // A missing scene fails with another type of error than a replaced load, and before the
    // current scene is given up.
    EXPECT_THROW(Await(app_, Scenes::Load("Tower")), std::invalid_argument);
    EXPECT_EQ(&Scenes::Active(), town);
}

}  // namespace
}  // namespace Engine
