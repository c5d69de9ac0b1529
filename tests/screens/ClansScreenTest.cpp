/*
 * Plays the clans screen in a running game: touches, typed text and player records go in, and the
 * tests look at which panel is active and what the clan manager holds. The fixture has already
 * headed for the screen when a test body begins, so a test waits for the first panel before it
 * touches anything there. Answers of the server arrive while the app is stepped, which is why
 * waiting means stepping until a panel or button is there. Where the server's path doesn't matter,
 * a test hands a player record to the manager itself and the screen follows from that.
 */
#include "clans/ClanManager.h"
#include "engine/async/Workers.h"
#include "engine/draw/Camera.h"
#include "engine/input/Touches.h"
#include "engine/ui/controls/TextInput.h"
#include "engine/ui/layout/RectTransform.h"
#include "network/DefaultApiServer.h"
#include "network/NetworkTimeManager.h"
#include "screens/clanquests/ClanQuestsWaitingPeriodPopup.h"
#include "screens/clans/ClansGameStateController.h"
#include "support/FoundClan.h"
#include "support/LobbyTest.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {
namespace {

class ClansScreenTest : public LobbyTest {
protected:
    // The level is set before the screen is entered, so the screen finds level 5 when it opens. A
    // test that needs another level sets it afterwards.
    ClansScreenTest() {
        Save().SetAvatarLevel(5);
        Manager().GoTo(GameStateId::Clans);
    }

    static ClanManager& Clans() { return *GameManager::Instance()->ClanManager(); }
    // Waits for the panel, and until touches count.
    void WaitForPanel(const char* panel) {
        Engine::StepWhile(app, [&] { return !Screen().Part(panel).IsActive(); });
        Step(1);
    }
    // Looks the screen up anew on each call, so it still works after a test has left the screen
    // and come back.
    static const Engine::SceneObject& Screen() { return Shown<ClansGameStateController>()->Object(); }
    static void Type(const char* field, const char* text) { Screen().Part<Engine::TextInput>(field).SetText(text); }
};

TEST_F(ClansScreenTest, OpensAtLevel3AfterTheFirstBoss) {
    // Each call also checks that clans and clan quests open under the same conditions, so the
    // three calls below test both states.
    const auto isOpen = [](std::int32_t level) {
        Save().SetAvatarLevel(level);
        EXPECT_EQ(Manager().CanEnterState(GameStateId::Clans), Manager().CanEnterState(GameStateId::ClanQuests));
        return Manager().CanEnterState(GameStateId::Clans);
    };
    // Level and boss are both needed. Level 3 without the boss fails, the boss with level 2 fails,
    // and the two together succeed.
    EXPECT_FALSE(isOpen(3));
    Save().GetTutorialSaveData().AddCompletedTutorialSection(TutorialSectionId::MORE_CAMPAIGNS);
    EXPECT_FALSE(isOpen(2));
    EXPECT_TRUE(isOpen(3));
}

// Impatient fingers tap everything three times.
TEST_F(ClansScreenTest, APlayerAloneHasAClan) {
    WaitForPanel("CreatePlayer");
    Type("CreatePlayer/Name", "Robin");
    ASSERT_TRUE(Tap(Screen(), "CreatePlayer/Create", 3));
    WaitForPanel("List");
    // The second and third tap may fall on whatever the first one has opened. The panel that is
    // awaited next shows that they did no harm.
    ASSERT_TRUE(Tap(Screen(), "Found", 3));
    WaitForPanel("CreateClan");
    Step(6);  // the server's answers don't lead away
    ASSERT_TRUE(Screen().Part("CreateClan").IsActive());
    ASSERT_TRUE(Tap(Screen(), "CreateClan/Cancel", 3));
    WaitForPanel("List");
    ASSERT_TRUE(Tap(Screen(), "Found", 3));
    WaitForPanel("CreateClan");
    Type("Details/Name", "Wild Geese");
    ASSERT_TRUE(Tap(Screen(), "CreateClan/Create", 3));
    WaitForPanel("Chat");
    // Stops here if there is no clan, because the next line dereferences it.
    ASSERT_TRUE(Clans().Clan());
    EXPECT_EQ(Clans().Clan()->Name(), "Wild Geese");

    ASSERT_TRUE(Tap(Screen(), "Menu/Members", 3));
    WaitForPanel("Info");
    ASSERT_TRUE(Tap(Screen(), "ToChat", 3));
    WaitForPanel("Chat");
    ASSERT_TRUE(Tap(Screen(), "Menu/Members", 3));
    WaitForPanel("Info");
    GameManager::Instance()->EscManager()->ProcessEsc();  // leads out of the screen from everywhere
    WaitFor(GameStateId::WorldMap);
    // Entering again with a clan leads straight to the chat, without the panels for a name or for
    // the list.
    Manager().GoTo(GameStateId::Clans);
    WaitForPanel("Chat");
    ASSERT_TRUE(Tap(Screen(), "Menu/Members", 3));
    WaitForPanel("Info");
    // The tap is itself the condition of the loop: it is tried after each step until the button is
    // there, and the first tap that succeeds ends the loop. So this button is tapped once, not
    // three times.
    Engine::StepWhile(app, [] { return !Tap(Screen().Part("MemberList"), "Leave"); });  // the server lists the members
    Step(1);
    ASSERT_TRUE(Tap(Shown<UI::YesNoPopup>()->Object(), "Yes", 3));
    WaitForPanel("List");
    EXPECT_FALSE(Clans().Clan());
}

TEST_F(ClansScreenTest, WhoWaitsForLongIsToldThatTheServerIsSilent) {
    const auto countPopups = [] { return UI::PopupManager::Instance()->OpenedPopupsCount(); };
    // The order matters. The screen is left first, then the manager is paused and forgets what it
    // knows, and only then is the screen entered again, so it opens with no answer and none on the
    // way.
    Manager().Back();
    Step(1);
    Clans().OnAppPause(true);  // it asks nothing more
    Clans().Reset();
    Manager().GoTo(GameStateId::Clans);
    // There is no popup after 44 and one after 3 more, so the patience of the screen ends
    // somewhere between 44 and 47.
    Step(44);
    EXPECT_EQ(countPopups(), 0);
    Step(3);
    EXPECT_EQ(countPopups(), 1);
    // Once the manager may ask again, the answer brings the first panel. The popup has to close
    // without a tap.
    Clans().OnAppPause(false);
    WaitForPanel("CreatePlayer");
    EXPECT_EQ(countPopups(), 0) << "the answer has come after all";
}

// Records of the player arrive every few seconds. They only lead away from what doesn't suit them.
TEST_F(ClansScreenTest, ThePlayersStateDecidesWhatIsShown) {
    using enum ClanPlayerState;
    using enum ClansGameStateController::View;
    // A row reads: with this view open, a record with this state arrives, and this panel is shown.
    // For example, someone without a clan is sent from CHAT to the list, but may stay in
    // CREATE_CLAN.
    constexpr struct {
        ClanPlayerState state;
        ClansGameStateController::View before;
        const char* panel;
    } Cases[] = {
        {Undefined, NOTHING, "CreatePlayer"},
        {Dissociated, NOTHING, "List"},
        {Dissociated, CHAT, "List"},
        {Dissociated, CREATE_CLAN, "CreateClan"},
        {Pending, LIST, "Notice"},
        {Rejected, JOIN_REQUEST_SENT, "Notice"},
        {Accepted, JOIN_REQUEST_SENT, "Notice"},
        {Member, JOIN_REQUEST_SENT, "Chat"},
        {Member, LIST, "Chat"},
        {Member, CREATE_CLAN, "Chat"},
        {Member, INFO, "Info"},
        {Member, MATERIAL_REQUEST, "MaterialRequest"},
        {Member, ACCEPTED, "Notice"},
        {Kicked, CHAT, "Notice"},
        {Banned, INFO, "Notice"},
        {Error, LIST, "List"},
    };
    WaitForPanel("CreatePlayer");
    auto& screen = *Shown<ClansGameStateController>();
    for (const auto& row : Cases) {
        ClanPlayer player;
        player.name = "Robin";
        player.state = row.state;
        // The view has to be set before the record, because the record's arrival is what is
        // tested. No step follows, so the screen must have switched by the time SetClanPlayer
        // returns.
        screen.SwitchView(row.before);
        Clans().SetClanPlayer(player);
        for (const char* panel : {"CreatePlayer", "CreateClan", "Info", "List", "Notice", "Chat", "MaterialRequest"}) {
            // All seven panels are checked, so a panel left open behind the right one fails too.
            // The string_view makes this a comparison of text; two const char* would compare
            // addresses.
            EXPECT_EQ(Screen().Part(panel).IsActive(), panel == std::string_view(row.panel))
                << panel << " for " << Engine::Enum::Name(row.state);
        }
    }
}

TEST_F(ClansScreenTest, ButtonsReactWhileThePlayerWritesANameToSearchFor) {
    WaitForPanel("CreatePlayer");
    Type("CreatePlayer/Name", "Robin");
    ASSERT_TRUE(Tap(Screen(), "CreatePlayer/Create"));
    WaitForPanel("List");
    auto& field = Screen().Part<Engine::TextInput>("Search");
    // Presses at the button's place on the screen while the field has the focus, so the touch
    // takes the same way as a finger. Press and release lie in different steps, as the app has to
    // see both.
    const auto writeAndTap = [&](const char* button) {
        for (int i = 0; i < 10; ++i) {  // until the server has answered
            app.Step(0.1f);
            Engine::Workers::Finish();
        }
        field.Focus();
        field.SetText("Owls");
        const Engine::Vec2 center = Screen().Part(button).GetRectTransform().WorldBounds().Center();
        Engine::Touches::Press(0, Engine::Camera::All().back()->WorldToScreen(center));
        app.Step(0.1f);
        Engine::Touches::Release(0);
        app.Step(0.1f);
    };
    // ShowAll must empty the field and Found must open its panel, each with a single touch that
    // begins while the text is being written.
    writeAndTap("ShowAll");
    EXPECT_EQ(field.Text(), "");
    writeAndTap("Found");
    EXPECT_TRUE(Screen().Part("CreateClan").IsActive());
}

// The button of the next page is at the same place.
TEST_F(ClansScreenTest, ADoubleTapAsksForNoMaterial) {
    FoundClan(app, 5);
    WaitForPanel("Chat");
    // Counts clicks on the button of the next page, which must stay at 0.
    int requests = 0;
    Screen().Part<Engine::Button>("MaterialRequest/Request").Clicked.Add([&] { ++requests; });
    // The place is taken once, before the first tap. The second tap therefore lands on the same
    // spot, although another page is there by then.
    const Engine::Vec2 button = Screen().Part("Chat/Ask").GetRectTransform().WorldBounds().Center();
    for (int i = 0; i < 2; ++i) {
        Engine::Touches::Press(0, Engine::Camera::All().back()->WorldToScreen(button));
        // Press and release take 0.05 each, so both taps are over after 0.2.
        app.Step(0.05f);
        Engine::Touches::Release(0);
        app.Step(0.05f);
    }
    EXPECT_TRUE(Screen().Part("MaterialRequest").IsActive());
    EXPECT_EQ(requests, 0) << "the player hasn't chosen what to ask for";
}

TEST_F(ClansScreenTest, NewMembersWaitForTheirFirstQuests) {
    // Clan quests need this section as well as the level, and the fixture has only set the level.
    Save().GetTutorialSaveData().AddCompletedTutorialSection(TutorialSectionId::MORE_CAMPAIGNS);
    WaitForPanel("CreatePlayer");
    const std::int64_t now = NetworkTimeManager::Instance().CurrentTimeInSecondsSinceEpoch();
    ClanPlayer player;
    player.name = "Robin";
    player.state = ClanPlayerState::Member;
    // The end of the wait is an hour ahead, turned from seconds into nanoseconds: 1000 would
    // become 4600 and then 4,600,000,000,000. The product is computed in 64 bits because now has
    // 64, and 32 bits would overflow.
    player.canJoinQuestsNanostamp = (now + 3600) * 1'000'000'000;
    Clans().SetClanPlayer(player);
    EXPECT_TRUE(Screen().Part("Quests/Start").IsActive());
    ASSERT_TRUE(Tap(Screen(), "Quests"));
    EXPECT_TRUE(Shown<ClanQuestsWaitingPeriodPopup>());
}

}  // namespace
}  // namespace Qarn
