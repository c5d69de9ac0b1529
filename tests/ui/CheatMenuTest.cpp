/*
 * Drives a cheat menu through its buttons and checks that only the opened category offers its
 * actions, that an action can ask a second question from the answer to the first, and that number
 * parsing explains in the log what it refuses. The popups run in a real app, so a tap is followed
 * by a frame before the next look at the screen.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/TextInput.h"
#include "support/Await.h"
#include "support/CapturedLog.h"
#include "ui/PopupManager.h"
#include "ui/cheats/CheatInputPopup.h"
#include "ui/cheats/CheatMenuPopup.h"

namespace Qarn {
namespace {

using testing::ElementsAre, testing::HasSubstr;

TEST(CheatMenuTest, ActionsCanAskOneQuestionAfterAnother) {
    Engine::App app;
    Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
    std::vector<std::string> done;
    CheatMenuPopup& menu = OpenCheatMenu({
        {"Battle", {{"Win", [&] { done.push_back("won"); }}}},
        {"Cards",
         {{"Add",
           [&] {
               OpenCheatInputPopup(
                   {.text = {{"How many?", "a number"}},
                    .choices = {{"Card", {"archer", "cannon", "mage"}}, {"Rarity", {"common", "rare"}}}},
                   [&](const CheatAnswer& first) {
                       // This callback runs after the outer one has returned, so it keeps its own
                       // copy of the first answer instead of a reference to it.
                       OpenCheatInputPopup(
                           {.choices = {{"Sure?", {"no", "yes"}}}}, [&, first](const CheatAnswer& last) {
                               // The text 5, card index 2, the untouched rarity at index 0 and
                               // "yes" at index 1 join to "5201".
                               done.push_back(first.text + std::to_string(first.choices.at(0)) +
                                              std::to_string(first.choices.at(1)) + std::to_string(last.choices.at(0)));
                           });
                   });
           }}}},
    });
    // A missing button is reported by the result instead of failing, so that a test can also check
    // that an action is absent.
    const auto tap = [&](Engine::SceneObject& popup, const char* button) {
        Engine::SceneObject* found = popup.FindPart(button);
        if (found) found->Require<Engine::Button>().Tap();
        app.Step(0.02f);
        return found != nullptr;
    };
    // Looks the popup up anew on each call, because accepting the first question puts another one
    // on top.
    const auto top = []() -> Engine::SceneObject& {
        return *UI::PopupManager::Instance()->GetPopupsHolder().Children().back();
    };

    EXPECT_FALSE(tap(menu.Object(), "Win"));
    tap(menu.Object(), "Battle");
    EXPECT_TRUE(tap(menu.Object(), "Win"));
    tap(menu.Object(), "Cards");
    EXPECT_FALSE(tap(menu.Object(), "Win")) << "belongs to the other category";
    tap(menu.Object(), "Add");
    top().Part<Engine::TextInput>("Field").SetText("5");
    top().Part("Card").GetInChildren<Engine::Dropdown>()->Choose(2);
    tap(top(), "Accept");
    top().Part("Sure?").GetInChildren<Engine::Dropdown>()->Choose(1);
    tap(top(), "Accept");
    EXPECT_THAT(done, ElementsAre("won", "5201"));
}

TEST(CheatMenuTest, ReadsNumbers) {
    Engine::CapturedLog log;
    EXPECT_EQ(TryParseInputAsPositiveInt("12"), 12);
    EXPECT_EQ(TryParseInputAsNonnegativeInt("0"), 0);
    EXPECT_EQ(log.Take(), "");
    // Zero is the border between the two parsers: refused here, accepted above.
    EXPECT_FALSE(TryParseInputAsPositiveInt("0"));
    EXPECT_THAT(log.Take(), HasSubstr("not positive"));
    EXPECT_FALSE(TryParseInputAsNonnegativeInt("-1"));
    EXPECT_THAT(log.Take(), HasSubstr("not non-negative"));
    EXPECT_FALSE(TryParseInputAsPositiveInt("abc"));
    EXPECT_THAT(log.Take(), HasSubstr("\"abc\""));
}

}  // namespace
}  // namespace Qarn
