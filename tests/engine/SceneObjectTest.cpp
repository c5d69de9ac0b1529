/*
 * Checks the life of scene objects and their components: when callbacks come, what destruction
 * leaves behind, how lookups work and how transforms survive a change of parent. Recorders append
 * their callbacks to one shared string, which a test takes and empties between its actions, so an
 * expected string holds the exact order since the last take. A recorder can also act inside one of
 * its callbacks, which lets tests reach into the middle of a frame or of a destruction. Events
 * taken before a Step came at once; the others belong to its frame.
 */
#include "engine/scene/SceneObject.h"

#include <gmock/gmock.h>

#include <string>

#include "engine/App.h"
#include "engine/Time.h"
#include "engine/base/Errors.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "support/CapturedLog.h"

namespace Engine {
namespace {

using testing::HasSubstr;

// Global, because it has to outlast the recorders, whose last callbacks come while they are
// destroyed.
std::string events;

// Records its callbacks, and calls `act` in the one named `on`.
struct Recorder : Component {
    void OnCreate() override { Record("create"); }
    void OnEnable() override { Record("enable"); }
    void OnStart() override { Record("start"); }
    void OnUpdate(float) override { Record("update"); }
    void OnDisable() override { Record("disable"); }
    void OnDestroy() override { Record("destroy"); }
    void OnAppPause(bool paused) override { Record(paused ? "pause" : "resume"); }

    void Record(const std::string& what) {
        events += Object().Name() + "." + what + " ";
        // The event is noted first, so whatever `act` sets off follows it in the string. Nothing
        // comes after the call, as `act` may have destroyed this recorder.
        if (on == what) act(*this);
    }
    std::string on;
    void (*act)(Recorder&) = nullptr;
};

Recorder& NewRecorder(const char* name, SceneObject* parent = nullptr) {
    return SceneObject::Create(name, parent).Add<Recorder>();
}

std::string TakeEvents() { return std::exchange(events, {}); }

class SceneObjectTest : public testing::Test {
protected:
    // Recorders left over from an earlier test may have added events after its last check, when
    // its app ended.
    SceneObjectTest() { events.clear(); }
    App app;
};

TEST_F(SceneObjectTest, CallsComponentsInOrder) {
    Recorder& a = NewRecorder("a");
    EXPECT_EQ(TakeEvents(), "a.create a.enable ");
    app.Step(0.1f);
    EXPECT_EQ(TakeEvents(), "a.start a.update ");
    // While disabled, the component gets no update, and its start isn't repeated once it is
    // enabled again.
    a.SetEnabled(false);
    app.Step(0.1f);
    a.SetEnabled(true);
    app.Step(0.1f);
    EXPECT_EQ(TakeEvents(), "a.disable a.enable a.update ");
    app.SetPaused(true);
    // Destroy leaves the work to the end of the frame, so the coming Step still brings an update,
    // even while paused. The second call must not cause a second destroy.
    Destroy(a.Object());
    Destroy(a.Object());
    app.Step(0.1f);
    EXPECT_EQ(TakeEvents(), "a.pause a.update a.disable a.destroy ");
}

TEST_F(SceneObjectTest, InactiveComponentsAreNeverCreated) {
    SceneObject& off = SceneObject::Create("off");
    off.SetActive(false);
    NewRecorder("a", &off);
    NewRecorder("b", &off);
    app.Step(0.1f);
    EXPECT_EQ(TakeEvents(), "");
    // Activation creates all the components below before it enables the first of them.
    off.SetActive(true);
    EXPECT_EQ(TakeEvents(), "a.create b.create a.enable b.enable ");
    // The parent of "d" is `off`, so "c" is added next to "d" in a tree that is active by now and
    // gets its callbacks at once.
    DestroyNow(NewRecorder("c", SceneObject::Create("d", &off).Parent()).Object());
    off.SetActive(false);
    DestroyNow(off);
    EXPECT_EQ(TakeEvents(), "c.create c.enable c.disable c.destroy a.disable b.disable a.destroy b.destroy ");
}

TEST_F(SceneObjectTest, ComponentsMayChangeThemselvesInAnyCallback) {
    struct Case {
        const char* on;
        void (*act)(Recorder&);
        const char* events;
    };
    // The second call still goes through `teller`, so a component has to stay in memory until its
    // callback returns, and destroying its object again must do nothing.
    const auto destroyNow = [](Recorder& teller) {
        DestroyNow(teller.Object());
        DestroyNow(teller.Object());
    };
    const auto destroyComponent = [](Recorder& teller) { DestroyNow(teller); };
    const auto deactivate = [](Recorder& teller) { teller.Object().SetActive(false); };
    // A component that was never enabled gets no disable, as both create cases show. In the
    // disable and destroy cases nothing special happens until the Destroy below, so all three
    // Steps bring an update.
    for (const Case& c : {
             Case{"create", destroyNow, "x.create x.destroy "},
             Case{"enable", destroyNow, "x.create x.enable x.disable x.destroy "},
             Case{"start", destroyNow, "x.create x.enable x.start x.disable x.destroy "},
             Case{"update", destroyNow, "x.create x.enable x.start x.update x.disable x.destroy "},
             Case{"disable", destroyNow, "x.create x.enable x.start x.update x.update x.update x.disable x.destroy "},
             Case{"destroy", destroyNow, "x.create x.enable x.start x.update x.update x.update x.disable x.destroy "},
             Case{"update", destroyComponent, "x.create x.enable x.start x.update x.disable x.destroy "},
             Case{"create", deactivate, "x.create x.destroy "},
             Case{"update", deactivate, "x.create x.enable x.start x.update x.disable x.destroy "},
         }) {
        SceneObject& object = SceneObject::Create("x");
        Ref<SceneObject> watched = &object;
        // On an inactive object the recorder stays silent until `on` and `act` are set. Otherwise
        // create and enable would have passed before that.
        object.SetActive(false);
        Recorder& teller = object.Add<Recorder>();
        teller.on = c.on;
        teller.act = c.act;
        object.SetActive(true);
        app.Step(0.1f);
        app.Step(0.1f);
        // The object is still there if `act` only deactivated it, destroyed just its component or
        // hasn't run yet.
        if (watched) Destroy(*watched);
        app.Step(0.1f);
        EXPECT_EQ(TakeEvents(), c.events) << c.on;
        EXPECT_FALSE(watched);
    }
}

TEST_F(SceneObjectTest, DestroyedObjectsCantBeReactivated) {
    Recorder& a = NewRecorder("a");
    Recorder& b = NewRecorder("b");
    a.on = b.on = "disable";
    // Tries to undo the destruction while it is under way; neither call may bring another enable.
    a.act = b.act = [](Recorder& teller) {
        teller.Object().SetActive(true);
        teller.SetEnabled(true);
    };
    TakeEvents();
    DestroyNow(a.Object());
    DestroyNow(b);
    // The object is destroyed but must still tolerate calls. A recorder added to it now doesn't
    // even get a create.
    a.Object().SetActive(true);
    a.Object().Add<Recorder>();
    const auto haunt = [](Recorder& teller) -> Routine {
        teller.Record("last words");
        co_await NextFrame();
        teller.Record("haunt");
    };
    // A routine on a destroyed component still runs up to its first wait, but never past it.
    a.StartRoutine(haunt(a));
    for (int i = 0; i < 3; ++i) app.Step(0.1f);
    EXPECT_EQ(TakeEvents(), "a.disable a.destroy b.disable b.destroy a.last words ");
}

TEST_F(SceneObjectTest, ChildrenAddedToADestroyedObjectAreDestroyed) {
    SceneObject& destroyed = SceneObject::Create("destroyed");
    Recorder& late = NewRecorder("late");
    DestroyNow(destroyed);
    // The child has to go before the coming frame reaches its start and update, so neither is
    // expected.
    late.Object().SetParent(&destroyed);
    app.Step(0.1f);
    EXPECT_EQ(TakeEvents(), "late.create late.enable late.disable late.destroy ");
}

TEST_F(SceneObjectTest, DestructionCanDestroyFurtherObjects) {
    Recorder& a = NewRecorder("a");
    NewRecorder("b");
    a.on = "destroy";
    // The search no longer finds `a`, which is being destroyed, so this picks "b", which then goes
    // in the same frame.
    a.act = [](Recorder&) { Destroy(*Scenes::FindComponent<Recorder>()); };
    Destroy(a.Object());
    TakeEvents();
    app.Step(0.1f);
    EXPECT_EQ(TakeEvents(), "a.start b.start a.update b.update a.disable a.destroy b.disable b.destroy ");
}

TEST_F(SceneObjectTest, AFrameContinuesAfterAComponentThrows) {
    std::string reported;
    auto before = SetErrorReporter([&](std::exception_ptr error) { reported += MessageOf(error) + ";"; });
    Recorder& a = NewRecorder("a");
    NewRecorder("b");
    a.on = "update";
    a.act = [](Recorder&) { throw std::runtime_error("a fell"); };
    TakeEvents();
    // An error only ends the callback that threw it: "b" is still updated after it, and "a" is
    // updated again in the next frame.
    app.Step(0.1f);
    app.Step(0.1f);
    SetErrorReporter(before);
    EXPECT_EQ(TakeEvents(), "a.start b.start a.update b.update a.update b.update ");
    EXPECT_EQ(reported, "a fell;a fell;");
}

TEST_F(SceneObjectTest, NewComponentsStartInTheNextFrame) {
    Recorder& maker = NewRecorder("maker");
    maker.on = "update";
    maker.act = [](Recorder& self) {
        // Without this, the update in the second Step would make yet another recorder.
        self.on = "";
        NewRecorder("made");
    };
    app.Step(0.1f);
    EXPECT_EQ(TakeEvents(), "maker.create maker.enable maker.start maker.update made.create made.enable ");
    app.Step(0.1f);
    EXPECT_EQ(TakeEvents(), "made.start maker.update made.update ");
}

TEST_F(SceneObjectTest, ADestroyedObjectExistsUntilTheFrameEnds) {
    SceneObject& parent = SceneObject::Create("parent");
    Ref<SceneObject> child = &SceneObject::Create("child", &parent);
    Destroy(*child);
    // Until the frame ends, the Ref still holds and the parent still lists the child, which is
    // merely flagged.
    EXPECT_TRUE(child && child->IsDestroyed());
    EXPECT_EQ(parent.Children().size(), 1u);
    app.Step(0.1f);
    EXPECT_FALSE(child);
    EXPECT_TRUE(parent.Children().empty());
}

TEST_F(SceneObjectTest, ChildrenMovedAwayDuringDestructionSurvive) {
    Recorder& screen = NewRecorder("screen");
    NewRecorder("card", &screen.Object());
    screen.on = "destroy";
    // OnDestroy of a parent comes before that of its children, so a child can still be moved away
    // here. It was disabled already and is then enabled again.
    screen.act = [](Recorder& self) { self.Object().Children()[0]->SetParent(nullptr); };
    TakeEvents();
    DestroyNow(screen.Object());
    app.Step(0.1f);
    EXPECT_EQ(TakeEvents(), "screen.disable card.disable screen.destroy card.enable card.start card.update ");

    Recorder& late = NewRecorder("late", &NewRecorder("screen").Object());
    late.on = "destroy";
    // The object's own OnDestroy is already running, so this move comes too late to save it.
    late.act = [](Recorder& self) { self.Object().SetParent(nullptr); };
    const Ref<SceneObject> lost = &late.Object();
    DestroyNow(*late.Object().Parent());
    EXPECT_FALSE(lost);

    // Its parent can't be moved away any more, either.
    SceneObject& window = SceneObject::Create("window");
    SceneObject& box = SceneObject::Create("box", &window);
    Recorder& last = NewRecorder("last", &box);
    last.on = "destroy";
    last.act = [](Recorder& self) { self.Object().Parent()->SetParent(nullptr); };
    const Ref<SceneObject> lostBox = &box;
    DestroyNow(window);
    EXPECT_FALSE(lostBox);
}

TEST_F(SceneObjectTest, ARectTransformIsOnlyDestroyedWithItsObject) {
    SceneObject& object = SceneObject::Create();
    object.Add<Image>();
    EXPECT_THROW(DestroyNow(object.GetRectTransform()), std::logic_error);
    EXPECT_THROW(Destroy(object.GetRectTransform()), std::logic_error);
    // The Step shows that the refused Destroy left nothing to be carried out at the end of the
    // frame.
    app.Step(0.1f);
    EXPECT_TRUE(object.HasRectTransform());
}

TEST_F(SceneObjectTest, AFrameEndsDespiteEndlessDestruction) {
    CapturedLog log;
    Recorder& ghost = NewRecorder("ghost");
    ghost.on = "destroy";
    ghost.act = [](Recorder& self) {
        Recorder& next = NewRecorder("ghost");
        next.on = self.on;
        next.act = self.act;
        // Each destroyed ghost leaves another one to destroy, so Step has to give up at some point
        // and log the object's name.
        Destroy(next.Object());
    };
    Destroy(ghost.Object());
    app.Step(0.1f);
    EXPECT_THAT(log.Take(), HasSubstr("'ghost'"));
    // Breaks the chain, or the end of the app would set it off again.
    Scenes::FindComponent<Recorder>()->on = "";
}

struct Named {
    virtual ~Named() = default;
};
struct Label : Component, Named {};

TEST_F(SceneObjectTest, FindsComponentsByClassOrInterface) {
    SceneObject& root = SceneObject::Create("root");
    SceneObject& middle = SceneObject::Create("middle", &root);
    SceneObject& leaf = SceneObject::Create("leaf", &middle);
    Label& label = leaf.Add<Label>();
    // The comparison converts &label to Named*, whose address differs from that of the Component
    // part, so Get has to return a properly converted pointer.
    EXPECT_EQ(leaf.Get<Named>(), &label);
    EXPECT_EQ(root.Get<Named>(), nullptr);
    EXPECT_EQ(root.GetInChildren<Named>(), &label);
    EXPECT_EQ(root.Find("middle/leaf"), &leaf);
    EXPECT_EQ(Scenes::FindComponent<Label>(), &label);
    // Hides the leaf from the default search too, although it wasn't switched off itself.
    middle.SetActive(false);
    EXPECT_EQ(root.GetInChildren<Named>(), nullptr);
    EXPECT_EQ(root.GetAllInChildren<Named>(Search::All).size(), 1u);
    Recorder& high = root.Add<Recorder>();
    EXPECT_EQ(leaf.GetInParents<Recorder>(), &high);
}

TEST_F(SceneObjectTest, KeepsItsOrderAmongSiblings) {
    SceneObject& parent = SceneObject::Create("parent");
    for (const char* name : {"a", "b", "c", "d"}) SceneObject::Create(name, &parent);
    auto order = [&] {
        std::string names;
        for (auto& child : parent.Children()) names += child->Name();
        return names;
    };
    // The index counts without the moved child: taking out "a" leaves "bcd", and place 2 in that
    // gives "bcad". An index past the end, such as 99 below, means the last place.
    parent.Find("a")->SetSiblingIndex(2);
    EXPECT_EQ(order(), "bcad");
    parent.Find("d")->SetSiblingIndex(0);
    EXPECT_EQ(order(), "dbca");
    parent.Find("d")->SetSiblingIndex(99);
    EXPECT_EQ(order(), "bcad");
    EXPECT_EQ(parent.Find("a")->SiblingIndex(), 2);
    // This would make the parent its own descendant.
    EXPECT_THROW(parent.SetParent(parent.Find("a")), std::logic_error);
}

void ExpectNear(const Vec3& a, const Vec3& b) {
    for (int i = 0; i < 3; ++i) EXPECT_NEAR(a[i], b[i], 1e-4f) << "component " << i;
}

TEST_F(SceneObjectTest, ANewParentKeepsWorldOrLocalValues) {
    SceneObject& parent = SceneObject::Create("parent");
    parent.SetLocalPosition({10, 0, 0});
    parent.SetLocalRotation(RotationFromDegrees(90));
    parent.SetLocalScale({2, 2, 1});
    SceneObject& child = SceneObject::Create("child", &parent);
    child.SetLocalPosition({1, 0, 0});
    // (1, 0, 0) is scaled to (2, 0, 0), turned by 90 degrees to (0, 2, 0) and moved to (10, 2, 0).
    ExpectNear(child.Position(), {10, 2, 0});
    ExpectNear(parent.ToLocal(child.Position()), {1, 0, 0});

    child.SetParent(nullptr);
    ExpectNear(child.Position(), {10, 2, 0});
    ExpectNear(child.LocalScale(), {2, 2, 1});
    EXPECT_NEAR(DegreesOf(child.Rotation()), 90, 1e-3f);
    child.SetRotation(RotationFromDegrees(270));
    EXPECT_NEAR(DegreesOf(child.Rotation()), -90, 1e-3f);
    child.SetRotation(RotationFromDegrees(90));

    child.SetParent(&parent, Keep::Local);
    ExpectNear(child.LocalPosition(), {10, 2, 0});
    // The former world position now counts as a local one: (10, 2, 0) is scaled to (20, 4, 0),
    // turned to (-4, 20, 0) and moved to (6, 20, 0).
    ExpectNear(child.Position(), {6, 20, 0});

    parent.SetLocalPosition({0, 0, 0});
    ExpectNear(child.Position(), {-4, 20, 0});
}

// Units that walk to the left are mirrored. An object that they carry has to keep its look when they drop it.
TEST_F(SceneObjectTest, ANewParentKeepsMirroring) {
    for (const Vec3& scale : {Vec3(-1, 1, 1), Vec3(1, -2, 1), Vec3(-2, -1, 1)}) {
        SceneObject& unit = SceneObject::Create("unit");
        unit.SetLocalScale(scale);
        SceneObject& arm = SceneObject::Create("arm", &unit);
        arm.SetLocalRotation(RotationFromDegrees(90));
        arm.SetLocalScale({-1, 1, 1});
        SceneObject& sword = SceneObject::Create("sword", &arm);
        sword.SetLocalRotation(RotationFromDegrees(90));
        // Points are compared instead of scales and angles, because mirroring in x equals
        // mirroring in y plus a half turn. The tip lies off both axes, so a wrong mirroring would
        // move it.
        const Vec3 hilt = sword.ToWorld({0, 0, 0}), tip = sword.ToWorld({3, 4, 0});
        // Each move starts from the result of the one before. As all turns are by 90 degrees,
        // unequal scales swap axes but don't skew the object, which position, rotation and scale
        // couldn't express.
        for (SceneObject* parent : {static_cast<SceneObject*>(nullptr), &arm, &unit}) {
            sword.SetParent(parent);
            ExpectNear(sword.ToWorld({0, 0, 0}), hilt);
            ExpectNear(sword.ToWorld({3, 4, 0}), tip);
        }
    }
}

TEST_F(SceneObjectTest, AParentMayHaveScaleZero) {
    SceneObject& parent = SceneObject::Create("parent");
    parent.SetLocalScale({0, 0, 0});
    SceneObject& child = SceneObject::Create("child");
    child.SetLocalPosition({3, 4, 5});
    // A scale of 0 can't be inverted to find a local position. The result has to be 0 and not
    // infinite or NaN, which would remain once the scale is restored.
    child.SetParent(&parent);
    parent.SetLocalScale({1, 1, 1});
    ExpectNear(child.Position(), {0, 0, 0});
}

}  // namespace
}  // namespace Engine
