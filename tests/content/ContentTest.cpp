/*
 * Puts the game's own templates, scenes and drive scripts through an App and checks what comes
 * out: errors, the pictures and texts of hints, and the size and reach of texts and controls. The
 * fixture turns what reaches the error reporter into a test failure, so several tests contain no
 * assertion of their own. Template tests make a canvas, instantiate the template below it, step
 * the app and inspect the objects; those that loop over paths destroy the canvas before the next
 * one. CheckSizes probes controls through CanTouch, which needs a screen size and a camera, so
 * these are set up first.
 */
#include <gmock/gmock.h>

#include <regex>

#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/base/Chance.h"
#include "engine/base/Errors.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/files/Assets.h"
#include "engine/input/Touches.h"
#include "engine/platform/MainLoop.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"
#include "engine/script/Script.h"
#include "engine/templates/ContentCheck.h"
#include "engine/templates/SourceFile.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Control.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/presentation/SpriteProvider.h"
#include "levels/hints/HintManager.h"
#include "support/Await.h"
#include "ui/bars/LevelBars.h"

namespace Engine {
namespace {

// Tests of the game's own content.
class ContentTest : public testing::Test {
protected:
    // This body runs before the members are destroyed, so the earlier reporter is back in place
    // while app_ is torn down.
    ~ContentTest() override { SetErrorReporter(previousReporter_); }

    // Must stay declared before app_: members are initialized in this order, so errors raised
    // while the App is constructed already fail the test.
    ErrorReporter previousReporter_ =
        SetErrorReporter([](std::exception_ptr error) { ADD_FAILURE() << MessageOf(error); });
    App app_;
};

TEST_F(ContentTest, HasNoErrors) {
    const Qarn::Json english = Qarn::ParseJson(Assets::RequireText("Localization/en"));
    // The lambda refers to english instead of copying it, so english has to outlive the check.
    const ContentCheck check{.hasText = [&](std::string_view key) { return english.Has(key); }};
    std::vector<std::string> errors = check.Run();
    // The gallery's texts aren't translated.
    const std::regex galleryTexts(
        "content/(templates/gallery/|scenes/(Cards|Gallery|Kit|LevelChoice|Levels|Maps|Meadow|Parade|Quests)).*there "
        "is no text.*");
    // regex_match must cover the whole message. An error is dropped only if it begins with one of
    // the listed paths and also says "there is no text"; other errors in the same gallery files
    // stay in the list.
    std::erase_if(errors, [&](auto& error) { return std::regex_match(error, galleryTexts); });
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(ContentTest, HintsHaveTheirPicturesAndTexts) {
    const Brimwick::SpriteSheet pictures("attributes");
    const Qarn::Json english = Qarn::ParseJson(Assets::RequireText("Localization/en"));
    const Qarn::HintManager manager;
    const std::vector<const Qarn::Hint*> hints = manager.GetKnownHints(nullptr);
    // Without this, an empty list would skip the loop and the test would pass without checking a
    // hint.
    EXPECT_THAT(hints, testing::Not(testing::IsEmpty()));
    for (const Qarn::Hint* hint : hints) {
        SCOPED_TRACE(hint->hintId);
        // A hint that names no picture isn't skipped: it is looked up under an empty name. The
        // text key below is handled alike.
        const std::string picture = hint->attributeSpriteName.value_or("");
        EXPECT_TRUE(pictures.ContainsSprite(picture)) << "there is no picture \"" << picture << '"';
        const std::string text = hint->textKey.value_or("");
        EXPECT_TRUE(english.Has(text)) << "there is no text \"" << text << '"';
    }
}

TEST_F(ContentTest, AllTemplatesAndScenesRun) {
    for (const std::string& path : Assets::Keys(Template::Files)) {
        SCOPED_TRACE(path);
        SceneObject& canvas = SceneObject::Create("canvas");
        canvas.Add<Canvas>();
        Instantiate(Template::Require(path), &canvas);
        for (const ParticleSystem* system : canvas.GetAllInChildren<ParticleSystem>(Search::All)) {
            // Burst times are compared with the duration of the same system: with a duration of 2,
            // a burst at 2 passes and one at 3 fails.
            for (const auto& [time, count] : system->settings.bursts) {
                EXPECT_LE(time, system->settings.duration) << "this burst never comes";
            }
        }
        // Nothing is asserted about these frames. What goes wrong in them arrives through the
        // fixture's error reporter, and SCOPED_TRACE adds the template's path to the failure.
        for (int frame = 0; frame < 3; ++frame) app_.Step(0.1f);
        // Objects of this template must be gone before the next one is stepped, or their errors
        // would be reported under the wrong path.
        DestroyNow(canvas);
    }
    for (const std::string& scene : Assets::Keys(Scene::Files)) {
        SCOPED_TRACE(scene);
        Await(app_, Scenes::Load(scene));
        // Scenes get 30 steps of 0.1, so 3 seconds of game time, against 0.3 for a template.
        for (int frame = 0; frame < 30; ++frame) app_.Step(0.1f);
    }
}

// Climbs to the root by recursion and joins the names on the way back, as in "canvas/Panel/Ok". An
// object without a parent ends the recursion.
std::string PathOf(const SceneObject& object) {
    return object.Parent() ? PathOf(*object.Parent()) + '/' + object.Name() : object.Name();
}

// Whether a touch at this point in the UI reaches the control. Where a scrolling list is cut off, nothing can.
bool CanTouch(const Control& control, const Vec2& point) {
    const auto* mask = control.Object().GetInParents<RectMask>();
    // Points outside the mask count as touchable, so that CheckSizes doesn't complain about list
    // entries that are scrolled out of view.
    if (mask && !mask->Object().GetRectTransform().ContainsPoint(point)) return true;
    // UI points are measured from the middle of the screen and touches from a corner, hence the
    // added half size: on a screen of 2731 x 1536 the point (0, 0) becomes (1365.5, 768). Nothing
    // is scaled, so one UI unit has to be one pixel.
    const SceneObject* touched = Touches::ObjectAt(Screen::Size() / 2.0f + point);
    // The topmost hit may be a label or picture inside the control, so descendants count as well.
    return touched && touched->IsChildOf(control.Object());
}

// On a phone, smaller texts can't be read, and smaller controls are missed.
void CheckSizes(const SceneObject& object) {
    // One unit less than half the minimum keeps the probes just inside the edge: a minimum of 100
    // would give a reach of 49.
    constexpr float MinTextSize = 40, Reach = Control::MinTouchSize / 2 - 1;
    for (const Label* label : object.GetAllInChildren<Label>(Search::All)) {
        // A label with a minimum size above 0 is judged by the smaller of both sizes, others by
        // their plain size. The scale counts too: size 30 at a scale of 1.5 makes 45 and passes,
        // while size 60 with a minimum of 30 fails at a scale of 1.
        const float smallest = label->MinSize() > 0 ? std::min(label->MinSize(), label->Size()) : label->Size();
        EXPECT_GE(smallest * label->Object().Scale().y, MinTextSize) << "text " << PathOf(label->Object());
    }
    for (const Control* control : object.GetAllInChildren<Control>()) {
        const Vec2 center = control->Object().GetRectTransform().WorldBounds().Center();
        // A control whose centre is covered is passed over entirely, not reported. The next test
        // therefore asks for the centres of the two bars explicitly.
        if (!control->Reacts() || !CanTouch(*control, center)) continue;  // another object covers it
        // The two bars beside the portrait are wide, and too close together to reach beyond their edges.
        const bool isLow = control->Object().Get<Qarn::LevelBar>();
        // Only the vertical reach depends on the bar: a height of 60 gives 60 / 2 - 1 = 29. The
        // horizontal one stays the same as for other controls.
        const Vec2 reach(Reach, isLow ? control->Object().GetRectTransform().Size().y / 2 - 1 : Reach);
        // Probes left, right, below and above the centre, but not the corners. The product is
        // taken per component, so (0, -1) moves by reach.y only.
        for (const Vec2& direction : {Vec2(-1, 0), Vec2(1, 0), Vec2(0, -1), Vec2(0, 1)}) {
            EXPECT_TRUE(CanTouch(*control, center + direction * reach))
                << PathOf(control->Object()) << " can't be touched at " << direction.x << ' ' << direction.y;
        }
    }
}

TEST_F(ContentTest, NoBarBesideThePortraitCoversTheOther) {
    Screen::Set(2731, 1536);
    SceneObject::Create("camera").Add<Camera>().SetSize(Canvas::Height / 2);
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.Add<Canvas>();
    Instantiate(Template::Require("ui/TopPanel"), &canvas);
    app_.Step(1);
    for (const char* bar : {"Experience", "Vip"}) {
        const auto& control = canvas.Part<Control>(bar);
        // Both bars are on the canvas together, so if one lay over the centre of the other, the
        // touch would end in the wrong control.
        EXPECT_TRUE(CanTouch(control, control.Object().GetRectTransform().WorldBounds().Center())) << bar;
    }
}

TEST_F(ContentTest, TextsAndControlsAreLargeEnoughForPhones) {
    Screen::Set(2731, 1536);
    SceneObject& camera = SceneObject::Create("camera");
    camera.Add<Camera>().SetSize(Canvas::Height / 2);
    for (const std::string& path : Assets::Keys(Template::Files)) {
        SCOPED_TRACE(path);
        SceneObject& canvas = SceneObject::Create("canvas");
        canvas.Add<Canvas>();
        Instantiate(Template::Require(path), &canvas);
        app_.Step(1);
        CheckSizes(canvas);
        DestroyNow(canvas);
    }
    std::vector<std::string> scenes = Assets::Keys(Scene::Files);
    // Moves "Startup" to the end and keeps the others in order: Lobby, Startup, Train becomes
    // Lobby, Train, Startup. Its change of scene then can't disturb the check of a later one.
    std::ranges::stable_partition(scenes, [](const std::string& scene) { return scene != "Startup"; });
    for (const std::string& scene : scenes) {  // the last one goes on to the lobby by itself
        SCOPED_TRACE(scene);
        Await(app_, Scenes::Load(scene));
        app_.Step(1);
        for (const auto& root : Scenes::Active().Roots()) CheckSizes(*root);
    }
}

// Plays a script as ./play does. Errors are reported.
void Play(App& app, const char* file) {
    // With a fixed seed, chance takes the same course in each run, so a script meets the same
    // situations.
    Chance::Seed(1);
    Window window({.width = 320, .height = 180, .offScreen = true, .onlyScreenshots = true});
    const Script script(file, Assets::Read(file).value());
    Scenes::Load("Bootstrap");
    Scenes::Load("LevelChoice");
    // Quitting is what ends MainLoop::Run below, so it must be attached before the loop starts.
    // Finally also covers a script that fails, which would otherwise leave the loop running.
    script.Play(window).Finally(&App::Quit);
    // The fixed step makes 20 frames per second of game time, however fast the machine is.
    MainLoop::Run(app, &window, {.step = 0.05f});
}

// These tests hold no assertions: a script that fails shows up through the fixture's error
// reporter.
TEST_F(ContentTest, AScriptCanVisitTheGallery) { Play(app_, "gallery.drive"); }
TEST_F(ContentTest, AScriptCanAnswerAllPopups) { Play(app_, "popups.drive"); }
TEST_F(ContentTest, AScriptCanDragCards) { Play(app_, "cards.drive"); }
TEST_F(ContentTest, AScriptCanSwitchAutoplayWhileItDragsACard) { Play(app_, "autoplay.drive"); }

}  // namespace
}  // namespace Engine
