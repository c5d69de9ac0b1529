/*
 * Drives buttons, toggles, dropdowns and text inputs with simulated fingers and keys and checks
 * how they answer. The tests build a small tree from template XML, send input through the UiTest
 * helpers, and compare counters, shown texts or a string that event handlers append to, so the
 * order of events is checked along with their number. Door counts the calls that a button makes by
 * name, and Line replaces a real text with one whose letter width is known, so that caret
 * positions can be computed by hand. Points are measured from the middle of the screen with y
 * upwards.
 */
#include <fmt/format.h>

#include <cmath>

#include "engine/input/Gestures.h"
#include "engine/scene/Scene.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/TextInput.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/layout/Layout.h"
#include "support/UiTest.h"

namespace Engine {
namespace {

// Shows letters of 10 x 20 units, to the right of the object.
struct Line : Component, EditableText {
    static constexpr bool NeedsRect = true;
    void SetText(std::string text) override { shown = std::move(text); }
    // Offsets count the bytes of the UTF-8 text, not its letters. After "J😀x" the offset is 1 + 4
    // + 1 = 6, so the caret stands at x = 60.
    Rect CaretAt(int offset) override {
        const float x = static_cast<float>(offset) * 10;
        return {{x, -10}, {x, 10}};
    }
    // Rounding picks the nearest gap between two letters: a tap at x = 11 gives 1.1 and so offset
    // 1, behind the first letter.
    int OffsetAt(const Vec2& point) override { return static_cast<int>(std::round(point.x / 10)); }
    std::string shown;
};
ENGINE_COMPONENT(Line);

struct Door : Component {
    // Registers Open under a name, which is how onClick="Open" on a button further down in the
    // tree finds it.
    void Fields(FieldReader& f) override { f.Operation("Open", &Door::Open); }
    void Open() { ++opened; }
    int opened = 0;
};
ENGINE_COMPONENT(Door);

class ControlTest : public UiTest {};

TEST_F(ControlTest, AButtonClicksWhereAFingerCanReachIt) {
    SceneObject& room = Make(R"(
        <template rect="600">
          <Door/><CanvasGroup/>
          <node name="Button" rect="left 200 100"><Image/><Button onClick="Open" pressedScale="0.5"/>
            <node name="Label" rect="top right 300 20"><Image/></node>
          </node>
          <node name="Curtain" active="false" rect="fill"><Image/></node>
        </template>)");
    Door& door = room.Require<Door>();
    Button& button = *room.GetInChildren<Button>();
    const Vec2 center = CenterOf(button.Object());
    // Runs some touches and returns how many clicks they caused. It compares the counter before
    // and after, so clicks of earlier steps don't matter.
    const auto opens = [&](auto&& fingers) {
        const int before = door.opened;
        fingers();
        return door.opened - before;
    };

    EXPECT_EQ(opens([&] { Tap(center); }), 1);
    // The label has an image of its own that lies over the button, but a touch on it must still
    // count for the button that contains it.
    EXPECT_EQ(opens([&] { Tap(*room.Find("Button/Label")); }), 1);
    // The button is 100 high, so this tap is 40 above its upper edge and still counts. The next
    // one is 50 above the edge and misses.
    EXPECT_EQ(opens([&] { Tap(center + Vec2(0, 90)); }), 1);
    EXPECT_EQ(opens([&] { Tap(center + Vec2(0, 100)); }), 0);
    EXPECT_EQ(opens([&] { Press(center), MoveTo(center + Vec2(0, 100)), Release(); }), 0);
    // Leaving the button doesn't give up the press for good; what counts is where the finger is
    // when it lifts.
    EXPECT_EQ(opens([&] { Press(center), MoveTo(center + Vec2(0, 100)), MoveTo(center), Release(); }), 1);
    EXPECT_EQ(opens([&] { Press(center), Touches::Cancel(0), Step(), Release(); }), 0);
    // The same finger goes down twice without a release between, which must not add up to two
    // clicks.
    EXPECT_EQ(opens([&] { Press(center), Press(center), Release(); }), 1);
    Touches::SetMultiTouch(false);
    EXPECT_EQ(opens([&] { Tap(center); }), 1);
    // Finger 1 rests outside the room. With multi-touch off it blocks the tap of finger 0, and
    // with multi-touch on, below, the same touches click.
    EXPECT_EQ(opens([&] { Press({500, 500}, 1), Tap(center), Release(1); }), 0);
    Touches::SetMultiTouch(true);
    EXPECT_EQ(opens([&] { Press({500, 500}, 1), Tap(center), Release(1); }), 1);
    // Gives the animation of the pressed scale time to end, so that the scale can be compared
    // exactly.
    Wait(0.5f);
    EXPECT_EQ(button.Object().LocalScale(), Vec3(1));
    // The finger is 90 from the middle, inside the half width of 100. Pressed, the button shrinks
    // to a half width of 50, which leaves the finger outside its visible edge, yet the click must
    // not be lost.
    EXPECT_EQ(opens([&] { Press(center + Vec2(90, 0)), Wait(0.1f), Release(); }), 1) << "it has become smaller";
    Wait(0.5f);
    Press(center);
    // The popup is created after the button under the same parent, so it lies in front and takes
    // the place under the finger between press and release.
    SceneObject& popup = SceneObject::Create("Popup", &room);
    TouchArea::Ensure(popup);
    Step();
    EXPECT_EQ(opens([&] { Release(); }), 0) << "something has opened in front of it";
    DestroyNow(popup);
    Wait(0.5f);
    Press(center + Vec2(90, 0));
    MoveTo(center + Vec2(89, 0));
    Wait(0.1f);
    EXPECT_EQ(button.Object().LocalScale().x, 0.5f);
    // Another script changes the scale while the button is held. The release must not overwrite it
    // with the scale from before the press.
    button.Object().SetLocalScale(Vec3(2));
    Release();
    EXPECT_EQ(button.Object().LocalScale(), Vec3(2)) << "what another gave it meanwhile";
    button.Object().SetLocalScale(Vec3(1));
    // The release of a finger isn't reported while the app is paused.
    Touches::SetMultiTouch(false);
    // With multi-touch off, a finger 1 that was still thought to be down would block this tap.
    // Pausing therefore has to forget the fingers.
    EXPECT_EQ(opens([&] { Press(center, 1), app_.SetPaused(true), app_.SetPaused(false), Tap(center); }), 1);
    Touches::SetMultiTouch(true);

    // The curtain fills the room and comes later among its siblings, so its image catches the
    // touches until it is told not to take them.
    room.Find("Curtain")->SetActive(true);
    EXPECT_EQ(opens([&] { Tap(center); }), 0);
    room.Part<Image>("Curtain").SetTakesTouches(false);
    EXPECT_EQ(opens([&] { Tap(center); }), 1);
    button.SetInteractable(false);
    EXPECT_EQ(opens([&] { Tap(center); }), 0);
    button.SetInteractable(true);
    // The group sits on the parent, so the button is switched off although its own flag is still
    // true.
    room.Require<CanvasGroup>().SetInteractable(false);
    EXPECT_EQ(opens([&] { Tap(center); }), 0);
}

// A list that a tap opens is closed by the next touch, not by the tap itself.
TEST_F(ControlTest, ClicksComeBeforeReleaseHandlers) {
    SceneObject& object = Make("<template rect='100'><Button/></template>");
    std::string events;
    const std::function<void(Touch&)> late = [&](Touch&) { events += "late "; };
    const Event<Touch&>::Handler handler = late;
    object.Require<Button>().Clicked.Add([&] {
        // This handler is added while the tap is being delivered. It must not hear the release of
        // that same tap, or a list opened by a click would close at once.
        events += "click ";
        Touches::Released().Add(handler);
    });
    Touches::Released().Add([&](Touch&) { events += "release "; });
    Tap(object);
    EXPECT_EQ(events, "click release ");
    events.clear();
    Tap({500, 500});
    EXPECT_EQ(events, "release late ");
}

TEST_F(ControlTest, LayersSwitchTouchesOff) {
    SceneObject& button = Make("<template rect='100'><Button/></template>");
    Camera& camera = *Scenes::FindComponent<Camera>();
    TouchLayer& layer = camera.Object().Add<TouchLayer>();
    // Makes the camera's object receive the touches that hit no control, which is how its
    // TapGesture reports a "field" tap.
    camera.Object().Add<FullScreenTouchLayer>();
    std::string events;
    button.Require<Button>().Clicked.Add([&] { events += "click "; });
    camera.Object().Add<TapGesture>().Tapped.Add([&](Gesture&) { events += "field "; });

    Tap(button);
    Tap({500, 500});
    Press({0, 0});
    // The layer goes off between press and release. The button loses its click, and the tap isn't
    // handed to the field either, because it began on the button.
    layer.SetEnabled(false);
    Release();
    EXPECT_EQ(events, "click field ");
    // With the layer off, the button is passed over and the same place counts as field.
    Tap(button);
    EXPECT_EQ(events, "click field field ");
    EXPECT_EQ(Touches::ObjectAt(OnScreen({0, 0})), nullptr);
}

TEST_F(ControlTest, TogglesReportEachChange) {
    SceneObject& tabs = Make(R"(
        <template rect="400 100" row="0">
          <node name="A" rect="100"><Toggle on="true" checkmark="Mark" page="Page"/><node name="Mark"/><node name="Page"/></node>
          <node name="Tabs" rect="200 100" row="0">
            <ToggleGroup/>
            <node name="B" rect="100"><Toggle on="true"/></node>
            <node name="C" rect="100"><Toggle/></node>
          </node>
        </template>)");
    // Taps aim at the middle of an object, so the rows must be arranged before the first one; no
    // frame has done it yet.
    Layout::ArrangeNow(tabs);
    std::string events;
    for (Toggle* toggle : tabs.GetAllInChildren<Toggle>()) {
        toggle->Changed.Add([&events, toggle](bool on) { events += toggle->Object().Name() + (on ? "+ " : "- "); });
    }
    SceneObject &a = *tabs.Find("A"), &b = *tabs.Find("Tabs/B"), &c = *tabs.Find("Tabs/C");
    Tap(a);
    EXPECT_FALSE(a.Find("Mark")->IsActive() || a.Find("Page")->IsActive());
    a.Require<Toggle>().SetOn(true);
    // Setting the same state again reports nothing: the log has a single "A+".
    a.Require<Toggle>().SetOn(true);
    EXPECT_TRUE(a.Find("Mark")->IsActive() && a.Find("Page")->IsActive());
    // B is already on and belongs to a group, so a tap can't switch it off and nothing is logged.
    // Tapping C then logs "B- C+": the old choice goes off before the new one comes on.
    Tap(b);
    Tap(c);
    b.Require<Toggle>().SetOn(true);
    EXPECT_EQ(events, "A- A+ B- C+ C- B+ ");
    // A tab can be selected before the tabs are active.
    tabs.SetActive(false);
    c.Require<Toggle>().SetOn(true);
    tabs.SetActive(true);
    // The group must allow one choice even if it was made while the tabs were inactive.
    EXPECT_FALSE(b.Require<Toggle>().IsOn());
}

TEST_F(ControlTest, ANestedControlKeepsItsLook) {
    SceneObject& card = Make(R"(
        <template rect="400 100">
          <Image/><Button/><node name="Upgrade" rect="right 100"><Image/><Button interactable="false"/></node>
        </template>)");
    const Image& upgrade = card.Part<Image>("Upgrade");
    const float disabled = upgrade.ShownColor().r;
    EXPECT_LT(disabled, 1);
    // Hits the card to the left of the upgrade button, which covers x from 100 to 200. The tint of
    // the card's button must not spread to the image of the control inside it.
    Tap({-100, 0});
    EXPECT_EQ(upgrade.ShownColor().r, disabled);
}

TEST_F(ControlTest, ADropdownListsItsOptions) {
    content_.Write("templates/Item.xml", "<template rect='100 30'><Button/><node><Line/></node></template>");
    SceneObject& object = Make(R"(
        <template rect="100">
          <Dropdown options="Red, Green, Blue" label="Line" list="List" item="Item"/>
          <node name="Line"><Line/></node><node name="List" rect="bottom auto at 0 -200" column="0"/>
        </template>)");
    Dropdown& dropdown = object.Require<Dropdown>();
    std::string chosen;
    dropdown.Changed.Add([&](int option) { chosen += std::to_string(option); });
    const SceneObject& list = *object.Find("List");
    Tap(object);
    EXPECT_EQ(list.Children().size(), 3u);
    // Options are counted from 0, so the second item is option 1. Its text is "Green" without the
    // space that follows the comma in the attribute.
    Tap(*list.Children()[1]);
    EXPECT_EQ(object.Require<Dropdown>().Chosen(), 1);
    EXPECT_EQ(object.GetInChildren<Line>()->shown, "Green");
    Tap(object);
    Tap({500, 500});
    EXPECT_FALSE(list.IsActive());
    // The list is closed again, so a tap below the control chooses nothing and the log keeps its
    // single "1".
    Tap(CenterOf(object) + Vec2(0, -170));
    EXPECT_EQ(chosen, "1");
    Tap(object);
    // New options close an open list; its items would still show the old ones. They are rebuilt
    // when it opens next.
    dropdown.SetOptions({"Small", "Large"});
    EXPECT_FALSE(list.IsActive());
    Tap(object);
    EXPECT_EQ(list.Children()[1]->GetInChildren<Line>()->shown, "Large");
}

TEST_F(ControlTest, TextsCanBeTyped) {
    SceneObject& object = Make(R"(
        <template rect="400 100">
          <TextInput text="Jo" limit="6" label="Line" hint="Hint"/>
          <node name="Line"><Line/></node><node name="Hint"/>
        </template>)");
    TextInput& input = object.Require<TextInput>();
    const std::string& shown = object.GetInChildren<Line>()->shown;
    std::string ended;
    input.EditEnded.Add([&](const std::string& text, bool cancelled) { ended += text + (cancelled ? "! " : ". "); });
    // Sends text and then keys within one frame and returns the shown text with the caret's
    // offset. The caret is looked up afresh each time because it exists just while the text is
    // edited; -1 means there is none.
    const auto type = [&](std::string text, std::initializer_list<Key> keys = {}) {
        Keys::Type(std::move(text));
        for (Key key : keys) Keys::Press(key);
        Step();
        const SceneObject* caret = object.Find("Line/Caret");
        return fmt::format("{} {:g}", shown, caret ? caret->LocalPosition().x / 10 : -1);
    };

    // Without focus the input takes neither the letter nor the Back key, which stays visible to
    // the rest of the game.
    EXPECT_EQ(type("x", {Key::Back}), "Jo -1");
    EXPECT_TRUE(Keys::WentDown(Key::Back));
    Tap(CenterOf(object) + Vec2(11, 0));
    EXPECT_EQ(type("hné😀", {Key::Left}), "Jhnéo 3");  // the emoji counts as two units and doesn't fit
    // From offset 3 the caret goes to 2, Backspace removes the "h" before it, and Delete the "n"
    // behind it, which leaves offset 1.
    EXPECT_EQ(type("", {Key::Left, Key::Backspace, Key::Delete}), "Jéo 1");
    EXPECT_EQ(type("😀x\r\n"), "J😀xéo 6") << "a copied text may end with a line break";
    // Enter ends the edit, so the Back key that follows in the same frame is no longer the
    // input's.
    EXPECT_EQ(type("", {Key::Enter, Key::Back}), "J😀xéo -1");
    EXPECT_TRUE(Keys::WentDown(Key::Back));
    EXPECT_EQ(ended, "J😀xéo. ");

    input.Focus();
    // Back during an edit ends it as cancelled, logged with "!", but doesn't restore the deleted
    // letter. The input uses up the key, so nothing else reacts to it.
    EXPECT_EQ(type("", {Key::Home, Key::Delete, Key::Back}), "😀xéo -1") << "the text stays";
    EXPECT_FALSE(Keys::WentDown(Key::Back));
    input.SetText("");
    EXPECT_TRUE(object.Find("Hint")->IsActive());
    input.Focus();
    type("Al");
    Tap({0, 500});
    EXPECT_EQ(ended, "J😀xéo. 😀xéo! Al. ");
}

TEST_F(ControlTest, PasswordsAreHidden) {
    SceneObject& object = Make(
        "<template rect='400 100'><TextInput label='Line' secret='true'/><node name='Line'><Line/></node></template>");
    TextInput& input = object.Require<TextInput>();
    input.SetText("éa😀");
    // A dot takes three bytes, so x = 60 is offset 6 of the shown dots. That must be translated to
    // the place after "éa" in the real text, where the "x" goes.
    Tap(CenterOf(object) + Vec2(60, 0));  // after the second dot
    Keys::Type("x");
    Step();
    EXPECT_EQ(object.GetInChildren<Line>()->shown, "••••");
    EXPECT_EQ(input.Text(), "éax😀");
    EXPECT_EQ(object.Find("Line/Caret")->LocalPosition().x, 90);
}

TEST_F(ControlTest, LongTextMovesWithTheCaret) {
    SceneObject& object =
        Make("<template rect='100'><TextInput label='Line'/><node name='Line' rect='fill'><Line/></node></template>");
    TextInput& input = object.Require<TextInput>();
    input.Focus();
    Keys::Type("fifteen letters");
    Step();
    const SceneObject &line = object.Part("Line"), &caret = line.Part("Caret");
    // The caret is 150 to the right of the line's origin and the right edge is at 50, so the line
    // has moved by -100. It returns to 0 when the edit ends.
    EXPECT_EQ(line.LocalPosition().x + caret.LocalPosition().x, 50);
    input.EndEdit();
    EXPECT_EQ(line.LocalPosition().x, 0);
}

}  // namespace
}  // namespace Engine
