#include <gmock/gmock.h>

#include <regex>

#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/base/Chance.h"
#include "engine/base/Errors.h"
#include "engine/files/Assets.h"
#include "engine/platform/MainLoop.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"
#include "engine/script/Script.h"
#include "engine/templates/ContentCheck.h"
#include "engine/templates/SourceFile.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "framework/presentation/SpriteProvider.h"
#include "levels/hints/HintManager.h"
#include "support/Await.h"

namespace Engine {
namespace {

// Tests of the game's own content.
class ContentTest : public testing::Test {
protected:
    ~ContentTest() override { SetErrorReporter(previousReporter_); }

    ErrorReporter previousReporter_ =
        SetErrorReporter([](std::exception_ptr error) { ADD_FAILURE() << MessageOf(error); });
    App app_;
};

TEST_F(ContentTest, HasNoErrors) {
    const Qarn::Json english = Qarn::ParseJson(Assets::RequireText("Localization/en"));
    const ContentCheck check{.hasText = [&](std::string_view key) { return english.Has(key); }};
    std::vector<std::string> errors = check.Run();
    // The gallery's texts aren't translated.
    const std::regex galleryTexts("content/(templates/gallery/|scenes/(Gallery|Meadow|Parade)).*there is no text.*");
    std::erase_if(errors, [&](auto& error) { return std::regex_match(error, galleryTexts); });
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(ContentTest, HintsHaveTheirPicturesAndTexts) {
    const Brimwick::SpriteSheet pictures("attributes");
    const Qarn::Json english = Qarn::ParseJson(Assets::RequireText("Localization/en"));
    const Qarn::HintManager manager;
    const std::vector<const Qarn::Hint*> hints = manager.GetKnownHints(nullptr);
    EXPECT_THAT(hints, testing::Not(testing::IsEmpty()));
    for (const Qarn::Hint* hint : hints) {
        SCOPED_TRACE(hint->hintId);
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
        for (int frame = 0; frame < 3; ++frame) app_.Step(0.1f);
        DestroyNow(canvas);
    }
    for (const std::string& scene : Assets::Keys(Scene::Files)) {
        SCOPED_TRACE(scene);
        Await(app_, Scenes::Load(scene));
        for (int frame = 0; frame < 30; ++frame) app_.Step(0.1f);
    }
}

// Plays the script as ./play does. Errors are reported.
TEST_F(ContentTest, AScriptCanVisitTheGallery) {
    Chance::Seed(1);
    Window window({.width = 320, .height = 180, .offScreen = true});
    const Script script("gallery.drive", Assets::Read("gallery.drive").value());
    Scenes::Load("Bootstrap");
    Scenes::Load("Gallery");
    script.Play(window).Finally(&App::Quit);
    MainLoop::Run(app_, &window, {.step = 0.05f});
}

}  // namespace
}  // namespace Engine
