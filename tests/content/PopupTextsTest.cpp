/*
 * Measures the game's texts in each language and fails if one needs more room than its label has
 * or if a label reaches beyond the canvas. The popups and the bottom panel are created once and
 * kept, and the loop then switches the language and checks them again. The top panel, a tooltip
 * and one message popup are filled with changing contents inside that loop. A layout has to be
 * brought up to date, by a step of the app or by ArrangeNow, before ExpectTextsFit reads its
 * sizes.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "config/LibraryManager.h"
#include "data/json/JSONObjectUtils.h"
#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/files/Assets.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "localization/LocalizationManager.h"
#include "screens/MenuViewConfig.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "ui/PopupManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/panels/BottomButtonsPanel.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn::UI {
namespace {

using namespace Engine;

// Tests with the smallest readable size whether the game's texts fit into its popups and panels.
class PopupTextsTest : public testing::Test {
protected:
    // The order matters: the screen has its size before the first scene is laid out, and the
    // Bootstrap scene is loaded before GameManager's instance is used to wait for the
    // configuration.
    PopupTextsTest() {
        Screen::Set(2048, 1536);
        Await(app_, Scenes::Load("Bootstrap"));
        Await(app_, GameManager::Instance()->ConfigurationLoaded());
    }

    static void ExpectTextsFit(const SceneObject& popup) {
        for (Label* label : popup.GetAllInChildren<Label>()) {
            const Vec2 space = label->Object().GetRectTransform().Size();
            const TextLayout& shown = label->GetTextLayout();
            TextFormat format = shown.Format();
            // With word breaking on, a word that is too long would be split and seem to fit.
            // Without it, the word makes the layout wider, and the comparison below notices.
            format.breaksWords = false;
            // Lays the same text out again. The pointer is built from an empty owner, so it refers
            // to the text without keeping it alive; the shown layout does that.
            const Vec2 size = TextLayout({std::shared_ptr<void>(), &shown.Text()}, format).Size();
            // One unit of tolerance: a label 200 wide accepts a text of 201.
            EXPECT_TRUE(size.x <= space.x + 1 && size.y <= space.y + 1)
                << popup.Name() << ": the text \"" << label->Text() << "\" of " << label->Object().Name() << " needs "
                << size.x << " x " << size.y << ", but has " << space.x << " x " << space.y;
            const Rect area = label->Object().GetRectTransform().WorldBounds();
            // The intersection equals the area only if the label lies wholly inside the canvas, so
            // sticking out on one side is enough to fail.
            EXPECT_EQ(area.Intersection(Canvas::Area()), area) << popup.Name() << ": " << label->Text();
        }
    }

    App app_;
};

TEST_F(PopupTextsTest, FitInAllLanguages) {
    std::vector<SceneObject*> popups;
    const std::string folder = PopupManager::POPUP_PREFABS_RESOURCES_PATH;
    for (const std::string& path : Assets::Keys(Template::Files)) {
        if (path.starts_with(folder)) {
            // CreatePopup wants the name without the folder: with a folder "popups/", the path
            // "popups/Shop" gives "Shop".
            CustomClosablePopup& popup = PopupManager::Instance()->CreatePopup(path.substr(folder.size()));
            popup.Open();
            popups.push_back(&popup.Object());
            if (SceneObject* userId = popup.Object().FindPart("UserId")) {
                userId->SetActive(true);  // as it is once the player has an account
                // The letters m and w are among the widest, so this id asks for a lot of room.
                userId->Require<Label>().SetKey({"APP_UI_USER_ID"}, {"mwmwmwmw"});
            }
        }
    }
    popups.push_back(&PanelsManager::Instance()->BottomButtonsPanel().Object());
    popups.back()->SetActive(true);
    // The titles and texts of messages have related keys.
    const std::string title = "_TITLE", text = "_TEXT";
    const auto english =
        JSONObjectUtils::LoadStringKeyDictionary<std::string>(ParseJson(Assets::RequireText("Localization/en")));
    std::vector<std::string> messages, screenTitles;
    TopPanel& topPanel = PanelsManager::Instance()->TopPanel();
    for (const auto& [key, value] : english) {
        if (key.starts_with("UI_MENU_")) screenTitles.push_back(key);
        // The minimum keeps the unsigned subtraction from wrapping around for keys shorter than
        // "_TITLE". "UI_QUIT_TITLE" has 13 letters and gives the first 7, "UI_QUIT"; a key of 2
        // letters gives an empty name, which the next line ignores because the key doesn't end
        // with the title.
        const std::string name = key.substr(0, key.size() - std::min(key.size(), title.size()));
        if (key.ends_with(title) && english.Find(name + text)) messages.push_back(name);
    }
    // Without messages the innermost loop would check nothing and still pass.
    ASSERT_FALSE(messages.empty());
    TextMessagePopup& message = OpenTextMessagePopup(TextMessageConfig{});
    for (const GameLanguage language : Enum::Values<GameLanguage>()) {
        SCOPED_TRACE(Enum::Name(language));
        LocalizationManager::Instance().SetLanguage(language);
        // Popups that are already open get a step to take up the new language before they are
        // measured.
        app_.Step(1);
        for (const SceneObject* popup : popups) ExpectTextsFit(*popup);
        for (const std::string& title : screenTitles) {
            topPanel.Show({.title = {title}}, false);
            // Arranges the panel at once, so that its new title can be measured without a step of
            // the app for each one.
            Layout::ArrangeNow(topPanel.Object());
            ExpectTextsFit(topPanel.Object());
        }
        topPanel.Show(ConfigOf(MenuViewPreset::Dashboard).topPanel, false);
        for (const char* bar : {"Gold", "Gems"}) {
            // A number of seven digits tests the bars with a rich player's balance, formatted anew
            // for each language.
            topPanel.Part(bar).Part<Label>("Number").SetText(FormatUtils::FormatNumber(9'999'999));
        }
        Layout::ArrangeNow(topPanel.Object());
        ExpectTextsFit(topPanel.Object());
        const RectTransform& control = message.Part("Ok").GetRectTransform();
        ExpectTextsFit(TooltipManager::Instance()->OpenTooltipLayout(
            TextMessageConfig{{TooltipManager::CONFIRM_ACTION_TOOLTIP_TITLE_KEY}, {}}, control));
        // The icon is part of the message's layout, so each message is measured without it and
        // with it.
        for (const bool hasIcon : {false, true}) {
            message.Part("Icon").SetActive(hasIcon);
            for (const std::string& name : messages) {
                // One popup serves all messages: a name "UI_QUIT" fills it with "UI_QUIT_TITLE"
                // and "UI_QUIT_TEXT", both of which are known to exist in English.
                message.SetDetails(TextMessageConfig{{name + title}, {name + text}});
                Layout::ArrangeNow(message.Object());
                ExpectTextsFit(message.Object());
            }
        }
    }
}

}  // namespace
}  // namespace Qarn::UI
