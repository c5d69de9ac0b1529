/*
 * Checks shared interface parts: scaling, the meter, grey images, tabs, and lists and sections
 * that scroll to an item. Most tests build a small template from text, step the app so that the
 * layout is computed, and compare world bounds. The page is centred on the origin, so an item in
 * the middle of its view has its centre at 0.
 */
#include <gmock/gmock.h>

#include "engine/draw/gpu/Material.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/ScrollView.h"
#include "support/UiTest.h"
#include "ui/UIScaler.h"
#include "ui/kit/ImageMaterialSetter.h"
#include "ui/kit/MenuSection.h"
#include "ui/kit/MeterView.h"
#include "ui/kit/TabButton.h"
#include "ui/kit/UIUtils.h"

namespace Qarn {
namespace {

using Engine::SceneObject;
using Engine::Vec2;

class KitTest : public Engine::UiTest {};

TEST_F(KitTest, TabletsHaveSmallerElements) {
    EXPECT_NEAR(UIScaler::ScaleFactorFor(6.2822f, 4.7117f), 0.894f, 0.001f);
    EXPECT_EQ(UIScaler::ScaleFactorFor(5.5f, 3), 1) << "a phone";
    EXPECT_EQ(UIScaler::ScaleFactor(), 1) << "the resolution is unknown";
}

TEST_F(KitTest, TheNeedleOfAMeterStaysOnItsDial) {
    const struct {
        // The needle turns from 45 at empty to -45 at full, so 1 of 4 gives 45 - 90 / 4 = 22.5. A
        // share above 1 stops at full, and 0 of 0 counts as full too.
        float numerator, denominator, rotation;
    } cases[] = {{0, 0, -45}, {0, 2, 45}, {1, 4, 22.5f}, {1, 2, 0}, {3, 2, -45}};
    for (const auto& [numerator, denominator, rotation] : cases) {
        EXPECT_FLOAT_EQ(UI::MeterView::GetRotationZ(numerator, denominator), rotation);
    }
}

TEST_F(KitTest, GreyImagesGetTheirOwnMaterialsBack) {
    SceneObject& object = Make("<template><Image/><ImageMaterialSetter/><node name='Child'><Image/></node></template>");
    auto& child = object.Part<Engine::Image>("Child");
    const auto own = Engine::Material::Create(std::shared_ptr<Engine::Shader>());
    child.SetMaterial(own);
    auto& setter = object.Require<ImageMaterialSetter>();
    // The shader has to exist in the test content before the first switch to grey asks for it.
    content_.Write("shaders/grey.glsl", "vec4 Shade(vec4 color) { return color; }");
    setter.SetGreyShader(true);
    // A second call must not remember the grey material as the image's own, or the originals would
    // be lost.
    setter.SetGreyShader(true);
    EXPECT_NE(child.GetMaterial(), own);
    // Grey images share one material, the parent's as well as the child's.
    EXPECT_EQ(child.GetMaterial(), object.Require<Engine::Image>().GetMaterial());
    setter.SetDefaultShader();
    EXPECT_EQ(child.GetMaterial(), own);
    // An image that had no material of its own gets none back.
    EXPECT_EQ(object.Require<Engine::Image>().GetMaterial(), nullptr);
}

TEST_F(KitTest, AListScrollsToItsItem) {
    SceneObject& list = Make(R"(<template rect="400 400"><ScrollView content="Items" horizontal="false"/>
        <node name="Items" rect="top auto" column="0"/></template>)");
    SceneObject& items = *list.Find("Items");
    const auto add = [&] {
        SceneObject& item = SceneObject::Create("item", &items);
        // Both anchors lie on one point, so the item keeps the size set below instead of
        // stretching with the list.
        item.EnsureRectTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        item.GetRectTransform().SetSize({400, 100});
    };
    auto& scroll = list.Require<Engine::ScrollView>();
    add();
    Step();
    UIUtils::VerticalScrollRectFocusItem(scroll, items.Children()[0]->GetRectTransform());
    // The view is 400 high and reaches from -200 to 200. A single item of 100 fits, so the list
    // must stay at the top edge.
    EXPECT_EQ(items.GetRectTransform().WorldBounds().max.y, 200) << "nothing to scroll";
    for (int i = 1; i < 20; ++i) add();
    Step();
    // With 20 items the content is 2000 high. Item 10 can be centred, but the ends stop the
    // scrolling: the first item rests at 200 - 50 = 150 and the last at -150.
    for (const auto& [item, y] : std::vector<std::pair<int, float>>{{0, 150}, {10, 0}, {19, -150}}) {
        const auto& rect = items.Children()[item]->GetRectTransform();
        UIUtils::VerticalScrollRectFocusItem(scroll, rect);
        EXPECT_NEAR(rect.WorldBounds().Center().y, y, 1) << item;
    }
}

TEST(TabButtonTest, ChangesItsTextAndIconInBothStates) {
    const Engine::App app;
    for (const char* name : {"ui/controls/Tab", "ui/controls/IconTab"}) {
        const SceneObject& object = Instantiate(Engine::Template::Require(name));
        auto& tab = object.Require<UI::TabButton>();
        tab.SetTitle("UI_SHOP");
        tab.SetIcon(Engine::Sprite::Find("ui/glyph_back"));
        int titles = 0, icons = 0;
        for (const auto* label : object.GetAllInChildren<Engine::Label>(Engine::Search::All))
            titles += label->Key().name == "UI_SHOP";
        for (const auto* image : object.GetAllInChildren<Engine::Image>(Engine::Search::All))
            icons += image->GetSprite() == Engine::Sprite::Find("ui/glyph_back");
        // The selected and the unselected state each have their own label, and in the icon tab
        // their own icon, so both must change.
        EXPECT_EQ(titles, 2) << name;
        EXPECT_EQ(icons, std::string_view(name).ends_with("IconTab") ? 2 : 0) << name;
    }
}

TEST_F(KitTest, ASectionGlidesToItsItemAndScrollsOnlyIfItIsWide) {
    SceneObject& page = Make(R"(<template rect="1000 400"><MenuSection itemsScrollView="."/>
        <ScrollView content="Items" vertical="false"/><node name="Items" rect="left auto" row="0"/></template>)");
    SceneObject& items = *page.Find("Items");
    const auto add = [&](int count) {
        for (int i = 0; i < count; ++i) {
            SceneObject& item = SceneObject::Create("item", &items);
            item.EnsureRectTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
            item.GetRectTransform().SetSize({300, 300});
        }
    };
    auto& scroll = page.Require<Engine::ScrollView>();
    add(2);
    Wait(0.1f);
    // Two items of 300 need 600 of the 1000 available, so scrolling is off and the row fills the
    // page.
    EXPECT_FALSE(scroll.IsEnabled());
    EXPECT_EQ(items.GetRectTransform().Size().x, 1000);
    add(18);
    auto& section = page.Require<MenuSection>();
    const auto& item = items.Children()[10]->GetRectTransform();
    section.FocusOn(item);
    Step();
    EXPECT_TRUE(scroll.IsEnabled());
    // 20 items of 300 make 6000. Item 10 has its centre 3150 from the left edge at -500, so it
    // starts at 2650 and is still far off after one frame.
    EXPECT_EQ(items.GetRectTransform().Size().x, 6000);
    EXPECT_GT(item.WorldBounds().Center().x, 1000) << "it glides";
    EXPECT_TRUE(section.IsScrollingToFocus());
    Wait(3);
    EXPECT_NEAR(item.WorldBounds().Center().x, 0, 1);
    EXPECT_FALSE(section.IsScrollingToFocus());

    const auto& other = items.Children()[15]->GetRectTransform();
    // With these arguments the item is in place without a step in between.
    section.FocusOn(other, true, false);
    EXPECT_NEAR(other.WorldBounds().Center().x, 0, 1) << "it jumps";

    section.FocusOn(item);
    // Dragging during the glide ends it, so that the section doesn't pull against the finger.
    Press({0, 0});
    MoveTo({-100, 0});
    EXPECT_FALSE(section.IsScrollingToFocus()) << "the player scrolls";
}

}  // namespace
}  // namespace Qarn
