/*
 * Checks the info panel of a clan with two members and one applicant: accepting, leaving and
 * changing the clan's details. The fixture closes the clan before Cleo joins, so that she has to
 * wait for an answer, and only then opens the panel. Each test taps real buttons or ends an edit,
 * and compares the panel with what the server has accepted.
 */
#include <gtest/gtest.h>

#include <string>

#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/TextInput.h"
#include "support/ClanGame.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {

class ClanInfoPanelTest : public testing::Test, protected ClanGame {
protected:
    ClanInfoPanelTest() : screen(Instantiate(Engine::Template::Require("screens/Clans/Clans"))) {
        Engine::Await(app, Game().ApiServer()->ClanUpdate({.name = "Geese",
                                                           .description = {},
                                                           .joinPolicy = ClanJoinPolicy::Closed,
                                                           .locale = "en",
                                                           .emblem = "000000000000"}));
        Join(applicant, "Cleo");
        Ask();
        screen.Part("Info").SetActive(true);
        app.Step(0.1f);
    }

    void Tap(const std::string& row, const char* button) {
        screen.Part(row).Part<Engine::Button>(button).Tap();
        app.Step(0.1f);
    }

    // Declared before screen and so built before it. The server comes from the base class and is
    // there already.
    TestDevice applicant{*server};
    const Engine::SceneObject& screen;
};

TEST_F(ClanInfoPanelTest, WhoIsAcceptedCountsAtOnce) {
    const auto amount = [&] { return screen.Part<Engine::Label>("Amount/Number").Text(); };
    // The applicant doesn't count.
    EXPECT_EQ(amount(), "2 / 50");
    connection.lostAnswer = "/clans/summary";  // so the new list of members comes late
    Tap("Member-Cleo", "Accept");
    Engine::StepWhile(app, [&] { return connection.open > 0; });
    // The row has changed from a question to a member without any new list from the server.
    EXPECT_TRUE(screen.Part("Member-Cleo/Manage").IsActive());
    EXPECT_FALSE(screen.Part("Member-Cleo/Answer").IsActive());
    // From here on the list arrives, and has to agree: 2 + 1 = 3.
    connection.lostAnswer = "";
    Ask();
    EXPECT_EQ(amount(), "3 / 50");
}

TEST_F(ClanInfoPanelTest, OnlyTheLastMemberIsToldThatTheClanEnds) {
    const auto question = [&] {
        Tap("Member-Robin", "Leave");
        auto& popup = *Engine::Scenes::FindComponent<UI::YesNoPopup>();
        // The key is compared, not the text, so a new translation doesn't break the test.
        std::string text = popup.Part<Engine::Label>("Message").Key().name;
        // Otherwise FindComponent could find this popup again when the next question is asked.
        DestroyNow(popup.Object());
        return text;
    };
    EXPECT_EQ(question(), "UI_CLANLAYER_LEAVE_TEXT");
    // Only the player and Cleo remain, and she is not a member.
    friendly->PostToClans("leave");
    Ask();
    EXPECT_EQ(question(), "UI_CLANLAYER_LEAVE_LAST_TEXT");  // an applicant doesn't keep it
}

TEST_F(ClanInfoPanelTest, WhatTheServerRefusesCanBeCorrected) {
    const Engine::SceneObject& panel = screen.Part("Info");
    panel.Part("RuleSheet").SetActive(true);
    auto& name = panel.Part<Engine::TextInput>("Details/Name");
    auto& description = panel.Part<Engine::TextInput>("Details/Description");
    description.SetText("We fight at night");
    // The checks at the top of the second round are for the empty name: it was refused, the clan
    // is still called Geese, and the description that was typed is not lost.
    for (const char* text : {"", "Owls"}) {  // a clan needs a name
        EXPECT_EQ(description.Text(), "We fight at night");
        EXPECT_EQ(Clans().Clan()->Name(), "Geese");
        name.SetText(text);
        name.EditEnded(text, false);
        // 2.5 seconds, so that the change is sent and answered before the next round.
        for (int i = 0; i < 25; ++i) app.Step(0.1f);
        Ask();
    }
    EXPECT_EQ(Clans().Clan()->Name(), "Owls");
    // The description goes to the server along with the corrected name, without being typed again.
    EXPECT_EQ(Clans().Clan()->Description(), "We fight at night");
}

}  // namespace Qarn
