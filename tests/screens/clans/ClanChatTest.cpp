/*
 * Checks the clan chat on its real screen against a test server, above all when answers are late,
 * lost or overtaken by others. Say() and the friend's device write to the server, Ask() lets the
 * game fetch what is new, and the tests then look at the lines, the field and the popups. The
 * connection can lose or hold back the answer to one path, and that brings about the orders of
 * events that a slow network has.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/TextInput.h"
#include "support/ClanGame.h"
#include "ui/PopupManager.h"

namespace Qarn {

class ClanChatTest : public testing::Test, protected ClanGame {};

// Otherwise a finger that wants to give something to one member could give it to another.
TEST_F(ClanChatTest, NewLinesDoNotMoveWhatThePlayerSees) {
    // Enough lines for the list to be scrolled.
    for (int i = 0; i < 20; ++i) Say("Hello");
    Ask();
    const auto& screen = Instantiate(Engine::Template::Require("screens/Clans/Clans"));
    screen.Part("Chat").SetActive(true);
    for (int i = 0; i < 10; ++i) app.Step(0.1f);
    auto& lines = screen.Part<Engine::ScrollView>("Lines");
    // Away from the ends of the list, where the player is reading older lines.
    lines.SetPosition({0, 0.5f});
    app.Step(0.1f);

    // The same object is measured before and after, so the update has to keep it and not build the
    // lines anew.
    const Engine::SceneObject& line = *lines.Content().Object().Children()[10];
    const auto place = [&] { return line.GetRectTransform().WorldBounds().min.y; };
    const float before = place();
    Say("Hello again");
    Ask();
    app.Step(0.1f);
    EXPECT_NEAR(place(), before, 1);
}

TEST_F(ClanChatTest, OnePopupTellsThatALineWasRefused) {
    const auto& screen = Instantiate(Engine::Template::Require("screens/Clans/Clans"));
    screen.Part("Chat").SetActive(true);
    auto& line = screen.Part<Engine::TextInput>("Write");
    // The server refuses a line of 300 characters.
    line.EditEnded(std::string(300, 'x'), false);
    Ask();
    EXPECT_EQ(UI::PopupManager::Instance()->OpenedPopupsCount(), 1);
    // The text has to be still in the field for a second attempt, and must survive that one too.
    screen.Part<Engine::Button>("Send").Tap();
    Ask();
    EXPECT_EQ(line.Text(), std::string(300, 'x')) << "the second attempt has lost it";
}

// Both see the request for some seconds.
TEST_F(ClanChatTest, TheSlowerOfTwoGiversLearnsWhyAndPaysNothing) {
    PlayerSaveData& save = *GameManager::PlayerSave();
    // The player has as much as the whole request asks for, so only the other giver can make the
    // gift too large.
    save.AddMaterial(MaterialId::QUARTZ_1, 10);
    friendly->PostToClans("resources/request", {{"material_key", "quartz_1"}, {"max", "10"}});
    TestDevice faster(*server);
    Join(faster, "Ben");
    Ask();
    const auto& screen = Instantiate(Engine::Template::Require("screens/Clans/Clans"));
    screen.Part("Chat").SetActive(true);
    for (int i = 0; i < 10; ++i) app.Step(0.1f);
    const std::string request = std::to_string(Clans().ClanResourceRequests().at(0).identifier);
    // Given after the last Ask(), so the game still believes that all 10 are missing, while it is
    // only 2.
    faster.PostToClans("resources/donate", {{"ident", request}, {"count", "8"}});

    auto& give = screen.Part("Lines").Part<Engine::Button>("Give");
    // Offers more than is missing and is refused, so all 10 have to be there below. The refusal
    // also brings the game up to date: the second tap gives 2, and 8 are left.
    give.Tap();
    for (int i = 0; i < 2; ++i) Ask();
    // The last child is the popup that was opened last.
    const auto& popup = *UI::PopupManager::Instance()->GetPopupsHolder().Children().back();
    EXPECT_EQ(popup.Part<Engine::Label>("Message").Text(), "Somebody was faster. You still have your materials.");
    EXPECT_EQ(save.GetMaterial(MaterialId::QUARTZ_1), 10);
    give.Tap();
    for (int i = 0; i < 2; ++i) Ask();
    EXPECT_EQ(save.GetMaterial(MaterialId::QUARTZ_1), 8) << "what is still missing can be given";
}

// On a slow network, the answer comes after many seconds or gets lost, and the player would write the line again.
TEST_F(ClanChatTest, ALineStaysInItsFieldUntilItIsInTheChat) {
    const auto& screen = Instantiate(Engine::Template::Require("screens/Clans/Clans"));
    screen.Part("Chat").SetActive(true);
    auto& line = screen.Part<Engine::TextInput>("Write");
    const auto write = [&](const char* text) {
        line.SetText(text);
        // The second tap comes while the first is under way. The line must neither leave the field
        // yet nor be sent twice, which the count below checks.
        for (int i = 0; i < 2; ++i) screen.Part<Engine::Button>("Send").Tap();
        EXPECT_EQ(line.Text(), text);
        Engine::StepWhile(app, [this] { return connection.open > 0; });
    };
    write("Hello");
    EXPECT_EQ(Clans().ClanMessages().back().text, "Hello");
    EXPECT_EQ(line.Text(), "");
    // With an empty field, the button leads the player to it instead of sending.
    screen.Part<Engine::Button>("Send").Tap();
    EXPECT_TRUE(line.IsFocused()) << "there is nothing to send yet";
    line.EndEdit(true);

    // The line reaches the server, but the game doesn't learn of it.
    connection.lostAnswer = "/clans/messages/send";
    write("Good night");
    EXPECT_EQ(line.Text(), "Good night");
    // The list now has the line, which proves that it has arrived, so the field may be emptied.
    Ask();
    EXPECT_EQ(line.Text(), "");
    EXPECT_EQ(std::ranges::count(Clans().ClanMessages(), "Good night", &ClanMessage::text), 1);

    line.SetText("Good night");  // to the next one who leaves
    // The line from before is settled. An old message with the same words must not empty the field
    // again.
    Clans().ClanMessagesUpdated();
    EXPECT_EQ(line.Text(), "Good night");
}

// Only a newer message would remove the second one.
TEST_F(ClanChatTest, ALineIsShownOnceIfTheListIsFasterThanItsAnswer) {
    const auto& screen = Instantiate(Engine::Template::Require("screens/Clans/Clans"));
    screen.Part("Chat").SetActive(true);
    connection.lateAnswer = "/clans/messages/send";
    // The space at the end is cut off before the line is shown, so the line and its copy in the
    // list have to be matched without it.
    screen.Part<Engine::TextInput>("Write").EditEnded("Hello ", false);
    // The list already brings the line while the answer to sending it is held back.
    for (int i = 0; i < 2; ++i) Ask();
    connection.isOnTime.Resolve();
    Ask();
    EXPECT_EQ(std::ranges::count(Clans().ClanMessages(), "Hello", &ClanMessage::text), 1);
    EXPECT_TRUE(screen.Part<Engine::TextInput>("Write").IsInteractable());
}

// The player would write it again.
TEST_F(ClanChatTest, AnOlderListDoesNotRemoveALine) {
    const auto& screen = Instantiate(Engine::Template::Require("screens/Clans/Clans"));
    screen.Part("Chat").SetActive(true);
    const auto count = [](const char* text) {
        return std::ranges::count(Clans().ClanMessages(), text, &ClanMessage::text);
    };
    Say("Who is there?");
    // This list is asked for before "Me" is written and comes after it, so it doesn't have that
    // line.
    connection.lateAnswer = "/clans/messages";
    Ask();
    screen.Part<Engine::TextInput>("Write").EditEnded("Me", false);
    Engine::StepWhile(app, [this] { return connection.open > 0; });
    ASSERT_EQ(count("Me"), 1);
    connection.isOnTime.Resolve();
    // A very short step, enough for the old list to arrive. The line has to outlast it without
    // help from a newer one.
    app.Step(0.001f);
    EXPECT_EQ(count("Me"), 1);
    // Newer lists have the line themselves, and must not add it a second time.
    for (int i = 0; i < 2; ++i) Ask();
    EXPECT_EQ(count("Me"), 1);
    EXPECT_EQ(count("Who is there?"), 1);
}

TEST_F(ClanChatTest, AChatThatIsStillLoadingIsNotCalledQuiet) {
    const auto& screen = Instantiate(Engine::Template::Require("screens/Clans/Clans"));
    // Reset() empties the chat, and with the answer lost the game can't know whether there are
    // messages. An empty list alone must not count as silence.
    connection.lostAnswer = "/clans/messages";
    Clans().Reset();
    Ask();
    screen.Part("Chat").SetActive(true);
    EXPECT_TRUE(Clans().ClanMessages().empty());
    EXPECT_FALSE(screen.Part("Silence").IsActiveSelf());
    EXPECT_TRUE(screen.Part("Hourglass").IsActiveSelf());
}

}  // namespace Qarn
