/*
 * Taps the button that creates a clan player while the server gives one bad answer after another,
 * and checks that each leads to a single popup.
 */
#include <gtest/gtest.h>

#include "engine/templates/Template.h"
#include "engine/ui/controls/Button.h"
#include "support/ClanGame.h"
#include "ui/PopupManager.h"

namespace Qarn {

class ClanCreatePlayerTest : public testing::Test, protected ClanGame {};

TEST_F(ClanCreatePlayerTest, EachFailureIsToldOnce) {
    const Engine::SceneObject& screen = Instantiate(Engine::Template::Require("screens/Clans/Clans"));
    screen.Part("CreatePlayer").SetActive(true);
    UI::PopupManager& popups = *UI::PopupManager::Instance();
    // Three ways to fail: a success whose body isn't JSON, a server error without a body, and a
    // proper answer that refuses.
    const Engine::HttpResponse answers[] = {
        {.status = 200, .headers = {}, .body = "<html>Please log in</html>"},
        {.status = 500, .headers = {}, .body = ""},
        {.status = 200, .headers = {}, .body = R"({"Result": 4000})"},  // somebody else has this name
    };
    // A request that is tried again gets the same bad answer, so it can't succeed by chance.
    connection.repeatsAnswer = true;
    for (const Engine::HttpResponse& answer : answers) {
        connection.lastAnswer = answer;
        screen.Part<Engine::Button>("CreatePlayer/Create").Tap();
        // Time for a second popup to appear, if there were one.
        for (int i = 0; i < 5; ++i) app.Step(0.01f);
        EXPECT_EQ(popups.OpenedPopupsCount(), 1) << answer.status << answer.body;
        // Otherwise the next answer would be counted together with this one.
        popups.CloseAllPopupsInstantly();
    }
}

}  // namespace Qarn
