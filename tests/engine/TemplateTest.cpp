/*
 * Writes small XML templates and scenes to a temporary content folder, loads them and checks the
 * objects that come out. The components at the top supply fields of many kinds, and their Fields
 * methods name what an element may set. Parameters, base templates and used templates are resolved
 * into a prototype, which Instantiate copies. Faults surface as TemplateError with file and line,
 * while ContentCheck gathers those of the whole content in a list.
 */
#include "engine/templates/Template.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "engine/templates/ContentCheck.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/NodeAttribute.h"
#include "engine/templates/TemplateError.h"
#include "support/Await.h"
#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

ENGINE_ENUM(Coin, int, Gold, Gems)

struct Openable {
    virtual ~Openable() = default;
};

// Fields binds `locked` to its attribute and also publishes Open, which is how a template can name
// "Hatch.Open". `opened` isn't listed, so a template can't set it; the tests count calls with it.
// Openable is no component but an interface, by which a reference can find this one.
struct Hatch : Component, Openable {
    void Fields(FieldReader& f) override { f("locked", locked).Operation("Open", &Hatch::Open); }
    void Open() { ++opened; }
    bool locked = false;
    int opened = 0;
};
ENGINE_COMPONENT(Hatch);

// Calls Hatch::Fields first to keep the inherited `locked` and Open; without that, an AirLock
// element would know only `pressure`.
struct AirLock : Hatch {
    void Fields(FieldReader& f) override {
        Hatch::Fields(f);
        f("pressure", pressure);
    }
    int pressure = 0;
};
ENGINE_COMPONENT(AirLock);

struct Plaque : Component {
    void Fields(FieldReader& f) override { f("caption", caption)("size", size); }
    TextKey caption;
    int size = 20;
};
ENGINE_COMPONENT(Plaque);

// Lets a node element carry `caption` itself. A node without a Plaque gets one, and a Plaque
// element in the same node then works on that component instead of adding a second.
const NodeAttribute<Plaque> caption("caption",
                                    [](Plaque& plaque, const FieldData& data) { plaque.caption = data.As<TextKey>(); });

// `plaque` is given as the name of a node and `onPull` as that of an operation. An Operation that
// was never set tests as false.
struct Lever : Component {
    void Fields(FieldReader& f) override { f("plaque", plaque)("onPull", onPull); }
    Ref<Plaque> plaque;
    Operation onPull;
};
ENGINE_COMPONENT(Lever);

// No component but the value type of a map: it is filled through its own Fields, which needs no
// base class.
struct Ware {
    void Fields(FieldReader& f) { f("lever", lever)("prices", prices); }
    Ref<Lever> lever;
    OrderedMap<Coin, int> prices;
};

struct Kiosk : Component {
    void Fields(FieldReader& f) override {
        f("open", open)("seconds", seconds)("title", title)("color", color)("corner", corner)("coin", coin);
        f("places", places)("door", door)("wares", wares)("rows", rows)("sign", sign)("branch", branch)("rent", rent);
    }
    bool open = false;
    float seconds = 0;
    std::string title;
    Color color;
    // Starts with ones to show what two numbers leave alone: "2 3" gives (2, 3, 1).
    Vec3 corner{1, 1, 1};
    Coin coin = Coin::Gold;
    std::vector<Ref<SceneObject>> places;
    Ref<Openable> door;
    OrderedMap<std::string, Ware> wares;
    std::vector<std::vector<int>> rows;
    TemplateOf<Plaque> sign;
    Template branch;
    // The template of the test doesn't mention it, so it has to keep its 7.
    int rent = 7;
};
ENGINE_COMPONENT(Kiosk);

// `content_` has to come before `app_`, which takes its path while the fixture is built. Members
// are destroyed in reverse, so the folder also outlives the App.
class TemplateTest : public testing::Test {
protected:
    void Write(const std::string& path, std::string_view text) { content_.Write(path + ".xml", text); }

    TemporaryFolder content_;
    App app_{{.contentFolder = content_.Path()}};
};

// References have to point to objects of the same copy, not of another one or the prototype.
TEST_F(TemplateTest, SetsFieldsOfAllKinds) {
    Write("templates/Sign", R"(<template><Plaque caption="UI_OK"/></template>)");
    // A comma separates entries in `places` but is plain text in `title`. Repeated `rows` elements
    // append one row each, while `wares` elements need `for` as their key, and the fields of a
    // ware may be attributes or child elements. `branch` names the very template it stands in,
    // which is allowed because the field only refers to it and doesn't nest a copy.
    Write("templates/shops/Kiosk", R"(
        <template>
          <Kiosk open="true" seconds="0.5" title="A, b" color="#FF0000" corner="2 3" coin="Gems"
                 places="Left, Shelf/Right" door="." sign="Sign" branch="shops/Kiosk">
            <rows value="1, 2"/>
            <rows value="3"/>
            <wares for="tea" lever="Left" prices="Gold: 10, Gems: 2"/>
            <wares for="bun" lever="Shelf/Right"><prices for="Gems" value="9"/></wares>
          </Kiosk>
          <Hatch/>
          <node name="Left"><Lever/></node>
          <node name="Shelf"><node name="Right"><Lever/></node></node>
        </template>)");
    const Template original = Template::Require("shops/Kiosk");
    // Only the second copy is examined; a reference that led into this first one would fail the
    // comparisons with Find below.
    Instantiate(original);
    const SceneObject& object = Instantiate(original);
    const Kiosk& kiosk = object.Require<Kiosk>();

    EXPECT_TRUE(kiosk.open);
    EXPECT_EQ(kiosk.seconds, 0.5f);
    EXPECT_EQ(kiosk.title, "A, b");
    EXPECT_EQ(kiosk.color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(kiosk.corner, Vec3(2, 3, 1));
    EXPECT_EQ(kiosk.coin, Coin::Gems);
    EXPECT_THAT(kiosk.rows, ElementsAre(ElementsAre(1, 2), ElementsAre(3)));
    EXPECT_EQ(kiosk.sign.Prototype().caption.name, "UI_OK");
    EXPECT_EQ(kiosk.branch, original);
    EXPECT_EQ(kiosk.rent, 7);

    SceneObject* left = object.Find("Left");
    SceneObject* right = object.Find("Shelf/Right");
    EXPECT_THAT(kiosk.places, ElementsAre(left, right));
    // The path "." means the Kiosk's own object, whose Hatch is found as an Openable.
    EXPECT_EQ(kiosk.door, object.Get<Openable>());
    EXPECT_EQ(kiosk.wares.At("tea").lever, left->Get<Lever>());
    EXPECT_EQ(kiosk.wares.At("tea").prices, (OrderedMap<Coin, int>{{Coin::Gold, 10}, {Coin::Gems, 2}}));
    EXPECT_EQ(kiosk.wares.At("bun").lever, right->Get<Lever>());
    EXPECT_EQ(kiosk.wares.At("bun").prices, (OrderedMap<Coin, int>{{Coin::Gems, 9}}));
}

TEST_F(TemplateTest, UsesAndExtendsOtherTemplates) {
    // `label` has a default after the colon. `pull` has none and may still be left out: the lever
    // named No ends up with an empty operation.
    Write("templates/Lever", R"(
        <template params="label: UI_OK, pull">
          <Lever plaque="Text" onPull="{pull}"/>
          <node name="Text" caption="{label}"/>
        </template>)");
    Write("templates/Wall", R"(
        <template params="title" tag="wall">
          <Hatch locked="true"/>
          <node name="Title" caption="{title}"><Plaque size="30"/></node>
          <node name="Body"/>
        </template>)");
    // The AirLock takes over the Hatch of the base: it keeps `locked` from Wall and adds
    // `pressure`. The into elements reach nodes of the base, or of a used template, by name, and
    // what they give overrides earlier values, so the Plaque of Title goes from 30 to 40.
    Write("templates/Door", R"(
        <template extends="Wall">
          <AirLock pressure="3"/>
          <into name="Title" active="false"><Plaque size="40"/></into>
          <into name="Body">
            <use template="Lever" name="Yes" label="UI_YES" pull="Hatch.Open"/>
            <use template="Lever" name="No" position="5 0">
              <into name="Text"><Plaque size="10"/></into>
            </use>
          </into>
        </template>)");
    // Door declares no parameters, yet `title` passes through it to Wall.
    Write("templates/FrontDoor", R"(<template extends="Door" title="UI_FRONT"/>)");
    Write("templates/House", R"(<template><use template="Door" title="UI_BACK"/></template>)");

    const SceneObject& door = Instantiate(Template::Require("FrontDoor"));
    EXPECT_EQ(door.Name(), "FrontDoor");
    EXPECT_EQ(door.Tag(), "wall");
    const SceneObject& title = *door.Find("Title");
    EXPECT_FALSE(title.IsActiveSelf());
    ASSERT_EQ(title.GetAll<Plaque>().size(), 1u);
    EXPECT_EQ(title.Get<Plaque>()->caption.name, "UI_FRONT");
    EXPECT_EQ(title.Get<Plaque>()->size, 40);

    const Lever& yes = door.Part<Lever>("Body/Yes");
    EXPECT_EQ(yes.plaque, door.Find("Body/Yes/Text")->Get<Plaque>());
    EXPECT_EQ(yes.plaque->caption.name, "UI_YES");
    // The operation was named in Door, outside the Lever template, and must reach the AirLock of
    // this copy by the name of its base class.
    yes.onPull();
    // Asking for Hatch also finds derived components, so a count of 1 proves that the two were
    // merged.
    ASSERT_EQ(door.GetAll<Hatch>().size(), 1u);
    const AirLock& lock = door.Require<AirLock>();
    EXPECT_EQ(lock.opened, 1);
    EXPECT_EQ(lock.pressure, 3);
    EXPECT_TRUE(lock.locked);

    const Lever& no = door.Part<Lever>("Body/No");
    EXPECT_EQ(no.Object().LocalPosition(), Vec3(5, 0, 0));
    EXPECT_EQ(no.plaque->caption.name, "UI_OK");
    EXPECT_EQ(no.plaque->size, 10);
    EXPECT_FALSE(no.onPull);

    // A used template without a name of its own is called after the template, hence "Door/Title".
    EXPECT_EQ(Template::Require("House").Prototype().Find("Door/Title")->Get<Plaque>()->caption.name, "UI_BACK");
}

TEST_F(TemplateTest, ReportsErrors) {
    // A valid partner for the cases about other files, close enough to "Gren" to head the
    // suggestions.
    Write("templates/Green", R"(<template params="label"><node name="Text" caption="{label}"/></template>)");
    // Pairs a faulty template with the beginning of its message, after file and line. Faults such
    // as "nearest: Kiosk, " leave the rest of a list open, so further components don't break them.
    // References may point to nodes further down, as in the case where `door` names a later "Top",
    // so they can be judged only once the tree is known. A bare "Top" fails if two nodes carry it,
    // and the message gives both paths.
    const struct {
        std::string_view text, fault;
    } cases[] = {
        // The tree
        {R"(<template><node></template>)", "Start-end tags mismatch"},
        {R"()", "No document element found"},
        {R"(<scene/>)", "the outermost element has to be one <template>"},
        {R"(<template/><template/>)", "the outermost element has to be one <template>"},
        {R"(<template><nod/></template>)", "<nod> is neither <node>, <use>, <into> nor a component"},
        {R"(<template><node nam="A"/></template>)", "<node> has no 'nam'; it has name, "},
        {R"(<template><node layer="top"/></template>)", "layer: \"top\" is no whole number"},
        {R"(<template><Kiosc/></template>)", "there is no component 'Kiosc'; nearest: Kiosk, "},

        // Other files
        {R"(<template><use template="Gren"/></template>)", "there is no template 'Gren'; nearest: Green, Wrong"},
        {R"(<template><use template="Green" labl="A"/></template>)", "<use> has no 'labl'; it has label, "},
        {R"(<template><use template="Green"><into name="Txt"/></use></template>)",
         "there is no node 'Txt'; nearest: Text"},
        {R"(<template><use template="Green"><into name="Text" label="A"/></use></template>)",
         "<into> has no 'label'; it has "},
        {R"(<template><into name="A"/></template>)",
         "<into> is allowed only in a <use> or in a template that extends another"},
        {R"(<template params="a, b"><node caption="{c}"/></template>)", "there is no parameter 'c'; nearest: a, b"},
        {R"(<template extends="Wrong"/>)", "'Wrong' would contain itself"},
        {R"(<template extends="x/../Wrong"/>)", "write 'x/../Wrong' as 'Wrong'"},

        // Fields
        {R"(<template><Plaque siz="3"/></template>)", "Plaque has no field 'siz'; it has size, caption"},
        {R"(<template><Plaque size="3" size="4"/></template>)", "'size' is given twice"},
        {R"(<template><Plaque size="3"><size value="4"/></Plaque></template>)", "'size' is also given as an attribute"},
        {R"(<template><Plaque><size gold="3"/></Plaque></template>)",
         "Plaque.size: <size> needs a value and nothing else: <size value=\"...\"/>"},
        {R"(<template><Plaque>Hello</Plaque></template>)", "there is text between elements: 'Hello'"},
        {R"(<template><Kiosk coin="Gem"/></template>)", "Kiosk.coin: there is no value 'Gem'; nearest: Gems, Gold"},
        {R"(<template><Kiosk open="yes"/></template>)", "Kiosk.open: 'yes' is neither true nor false"},
        {R"(<template><Kiosk corner="1"/></template>)", "Kiosk.corner: '1' should be two or three numbers"},
        {R"(<template><Kiosk color="red"/></template>)", "Kiosk.color: 'red' isn't a colour"},
        {R"(<template><Kiosk><wares lever="X"/></Kiosk></template>)",
         "Kiosk.wares: an element without a key: <wares for=\"...\"/>"},
        {R"(<template><Kiosk><wares for="a" price="Gold: 1"/></Kiosk></template>)",
         "wares has no field 'price'; it has prices, lever"},
        {R"(<template><Kiosk><wares for="a" prices="Gold"/></Kiosk></template>)",
         "wares.prices: 'Gold' needs a key: \"Key: Gold\""},
        {R"(<template><Kiosk><wares for="a" prices="Gold: 1, Gold: 2"/></Kiosk></template>)",
         "wares.prices: there already is an entry for Gold"},

        // Names
        {R"(<template><Kiosk door="Top"/><node name="Top"/></template>)", "Kiosk.door: 'Top' has no Openable"},
        {R"(<template><Kiosk places="Tob"/><node name="Top"/></template>)",
         "Kiosk.places: there is no node 'Tob'; nearest: Top"},
        {R"(<template><Kiosk places="Top"/><node name="A"><node name="Top"/></node><node name="Top"/></template>)",
         "Kiosk.places: 'Top' could be Wrong/A/Top or Wrong/Top; write more of the path"},
        {R"(<template><Lever onPull="Hatch.Opn"/><Hatch/></template>)",
         "Lever.onPull: there is no operation 'Hatch.Opn'; nearest: Open"},
        {R"(<template><Lever onPull="Open"/><node name="A"><Hatch/></node><node name="B"><Hatch/></node></template>)",
         "Lever.onPull: several nodes have 'Open'; say which: \"Node/Open\""},
    };
    for (const auto& [text, fault] : cases) {
        Write("templates/Wrong", "\n" + std::string(text));
        try {
            Template::Require("Wrong").Prototype();
            // Reached only if nothing was thrown; the text tells which case it was.
            ADD_FAILURE() << text;
        } catch (const TemplateError& error) {
            EXPECT_THAT(error.what(), StartsWith("content/templates/Wrong.xml:2: " + std::string(fault))) << text;
        }
    }
}

TEST_F(TemplateTest, ChecksTheWholeContent) {
    Write("templates/Door", R"(<template><Hatch/></template>)");
    Write("templates/Sign", R"(<template><Plaque caption="UI_KO"/></template>)");
    // Uses the faulty Sign but must not repeat its fault. Its own is a `sign` whose template lacks
    // the Plaque that the field's type demands.
    Write("templates/Street", R"(<template><use template="Sign"/><Kiosk sign="Door"/></template>)");
    Write("scenes/Town", "<scene>\n<node nam='Gate'/></scene>");
    // The check learns from this callback which text keys exist. Only UI_OK does, so UI_KO is
    // reported though its XML is valid.
    const ContentCheck check{.hasText = [](std::string_view key) { return key == "UI_OK"; }};
    // ElementsAre fixes number and order: one fault doesn't stop the check, and templates come
    // before scenes.
    EXPECT_THAT(check.Run(), ElementsAre("content/templates/Sign.xml:1: Plaque.caption: there is no text 'UI_KO'",
                                         "content/templates/Street.xml:1: Kiosk.sign: 'Door' has no Plaque",
                                         StartsWith("content/scenes/Town.xml:2: <node> has no 'nam'; it has name, ")));
}

TEST_F(TemplateTest, LoadsScenes) {
    // Tower and Well both have a Hatch, so the operation needs the node in front.
    Write("scenes/Town", R"(
        <scene>
          <node name="Gate"><Lever onPull="Tower/Hatch.Open"/></node>
          <node name="Tower"><Hatch/></node>
          <node name="Well"><Hatch/></node>
        </scene>)");
    // A component directly below the scene element has no node to sit on, so loading has to fail.
    Write("scenes/Ruin", "<scene><Hatch/></scene>");
    const Ref<Scene> town = Await(app_, Scenes::Load("Town"));
    town->Find<Lever>()->onPull();
    // Find takes the first Hatch, that of Tower; it would still be at 0 if the one in Well had
    // been opened.
    EXPECT_EQ(town->Find<Hatch>()->opened, 1);
    EXPECT_THROW(Await(app_, Scenes::Load("Ruin")), TemplateError);
    // An unknown scene name has an exception type of its own, apart from faults in the content.
    EXPECT_THROW(Await(app_, Scenes::Load("Toun")), std::invalid_argument);
}

}  // namespace
}  // namespace Engine
