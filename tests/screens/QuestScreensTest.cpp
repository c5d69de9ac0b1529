/*
 * Plays the notice board of quests and the map table of missions, and checks slots, popups and
 * currencies after each step. Most buttons are tapped twice at once, to show that a reward or a
 * price counts a single time and that a popup bears the extra tap. Waiting times are passed by
 * moving the network clock, after which the app is stepped so that the open screen can follow.
 * Popups have to be closed before the test goes on.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "network/NetworkTimeManager.h"
#include "quests/MissionsManager.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "screens/missions/MissionItemView.h"
#include "screens/missions/MissionsClaimAllPopup.h"
#include "screens/missions/MissionsGameStateController.h"
#include "screens/missions/MissionsPopup.h"
#include "screens/quests/QuestSlotView.h"
#include "screens/quests/QuestsGameStateController.h"
#include "shell/GameStates.h"
#include "support/LobbyTest.h"
#include "ui/PopupManager.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/rewards/GainedLootPopup.h"

namespace Qarn {
namespace {

using Engine::Button, Engine::TimeSpan;

// A new player has come far, and opens the notice board or the map table.
class QuestScreensTest : public LobbyTest {
protected:
    // The level is set before any screen opens, so the slots it unlocks are there from the start.
    // A test may still lower it.
    QuestScreensTest() { Save().SetAvatarLevel(30); }

    void Open(GameStateId screen) {
        Manager().GoTo(screen);
        Step(0.5f);
    }
    static void Pass(TimeSpan time) {
        NetworkTimeManager& clock = NetworkTimeManager::Instance();
        // Only the network clock moves. The app has to be stepped afterwards before an open screen
        // shows the change.
        clock.SetNetworkTimestamp(clock.CurrentTime() + time);
    }
    // Two fingers, or one that is too fast.
    static void TapTwice(const Engine::Component& menu, std::string_view name) {
        // The button is looked up once and there is no step between the taps, so the second one
        // comes before the screen has had a frame to react.
        Button& button = menu.Part<Button>(name);
        button.Tap();
        button.Tap();
    }
    static bool IsShown(const Engine::Component& menu, std::string_view name) { return menu.Part(name).IsActive(); }
    void CloseLoot() {
        Step(3);
        // Loot may need more than one tap, so this goes on until the popup is gone. The limit of
        // 20 rounds keeps a popup that won't close from hanging the test, and the check below then
        // fails.
        for (int i = 0; i < 20 && Shown<GainedLootPopup>(); ++i) {
            TapTwice(*Shown<GainedLootPopup>(), "Claim");
            Step(1);
        }
        ASSERT_FALSE(UI::PopupManager::Instance()->IsPopupVisible());
    }
};

TEST_F(QuestScreensTest, ANoteFollowsItsSlot) {
    Open(GameStateId::Quests);
    const QuestSlotView& note = *Shown<QuestSlotView>();  // that of the first slot, for beginners
    // The slot is read again at each call, because its quest ends and is replaced during the test.
    // The result is empty while the slot waits.
    const auto quest = [] { return Save().GetQuestsProgress().SlotsProgress().At("easy1").Quest(); };
    ASSERT_TRUE(quest());
    EXPECT_TRUE(IsShown(note, "New"));
    EXPECT_TRUE(IsShown(note, "Abandon"));
    quest()->Complete();
    // The open note has to notice the finished quest by itself within this time.
    Step(1.1f);
    EXPECT_FALSE(IsShown(note, "Abandon"));

    const std::int32_t gold = Save().GetCurrency(CurrencyType::Gold);
    // Two taps pay 100 gold once; a second payment would make it 200.
    TapTwice(note, "Claim");
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gold), gold + 100);
    ASSERT_NO_FATAL_FAILURE(CloseLoot());
    EXPECT_TRUE(IsShown(note, "Wait"));
    // An hour is enough for the next quest to come, and the open note has to show it without being
    // opened again.
    Pass(TimeSpan::FromHours(1));
    Step(2.1f);
    EXPECT_TRUE(quest());
    EXPECT_TRUE(IsShown(note, "Abandon"));

    TapTwice(note, "Abandon");
    Step(1);
    TapTwice(*Shown<UI::YesNoPopup>(), "Yes");
    Step(1);
    EXPECT_FALSE(quest());
    EXPECT_TRUE(IsShown(note, "Wait"));

    const std::int32_t gems = Save().GetCurrency(CurrencyType::Gems);
    // The price exists because the slot waits again. It is read before the skip, as the gems are
    // compared with it afterwards.
    const auto cost = GameManager::Instance()->QuestManager()->GetSkipCost("easy1");
    ASSERT_TRUE(cost);
    Button& skip = note.Part<Button>("Skip");
    skip.Tap();
    EXPECT_FALSE(quest()) << "a skip needs a second tap";
    // The first of these taps confirms the skip and the other three are too many, so the price
    // must still be taken just once.
    for (int i = 0; i < 4; ++i) skip.Tap();
    EXPECT_TRUE(quest());
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gems), gems - *cost);
}

TEST_F(QuestScreensTest, NotesKeepTheirPlaces) {
    // The last one is open for VIP players, the two before it are locked.
    Save().SetAvatarLevel(12);
    Save().GetVipSaveData().SetVipPointsCompensation(10);
    Open(GameStateId::Quests);
    std::vector<std::string> names;
    for (const auto& column : Shown<QuestsGameStateController>()->Part("Notes").Children()) {
        for (const auto& place : column->Children()) {
            // Names are collected column by column, so the comparison also checks the positions.
            // Places without a reward hold no note to read and are passed over.
            if (place->FindPart("Reward")) names.push_back(place->Part<Engine::Label>("Name").Text());
        }
    }
    EXPECT_THAT(names, testing::ElementsAre("Beginner", "Easy", "Medium", "Hard", "Expert", "Nightmare", "VIP"));

    // A finished quest must not move to the front. When the board is opened again, the second note
    // offers the claim and the first does not.
    Save().GetQuestsProgress().SlotsProgress().At("easy2").Quest()->Complete();
    Open(Constants::GameStates::Home);
    Open(GameStateId::Quests);
    const auto notes = Shown<QuestsGameStateController>()->Object().GetAllInChildren<QuestSlotView>();
    EXPECT_FALSE(IsShown(*notes.at(0), "Claim"));
    EXPECT_TRUE(IsShown(*notes.at(1), "Claim"));
}

TEST_F(QuestScreensTest, CardsGoOnMissionsAndComeBack) {
    MissionsManager& missions = *GameManager::Instance()->MissionsManager();
    // Others come each Saturday, so this begins after they have come.
    missions.CheckMissionsState();
    // The next change is then about a week away, so the 25 hours that pass later can't bring new
    // missions and upset the counts.
    NetworkTimeManager::Instance().SetNetworkTimestamp(missions.GetRefreshDate().value() + TimeSpan::FromMinutes(1));
    Open(GameStateId::Missions);
    const auto* table = Shown<MissionsGameStateController>();
    const auto tiles = [&] { return table->Object().GetAllInChildren<MissionItemView>().size(); };
    const std::size_t all = tiles();
    EXPECT_EQ(all, missions.GetAvailableMissionSlotKeys().size());
    TapTwice(*table, "ClaimAll");
    EXPECT_FALSE(Shown<MissionsClaimAllPopup>()) << "none is over";
    // Whatever the taps have opened instead must not cover the table for the next steps.
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();

    const auto isActive = [&](const std::string& key) { return missions.GetSlotState(key) == MissionState::Active; };
    const auto countActive = [&] { return std::ranges::count_if(missions.GetAvailableMissionSlotKeys(), isActive); };
    Shown<MissionItemView>()->Object().Require<Button>().Tap();
    Step(0.5f);
    TapTwice(*Shown<MissionsPopup>(), "Close");
    Step(0.5f);
    EXPECT_FALSE(Shown<MissionsPopup>()) << "the player may change their mind";

    Save().GetVipSaveData().SetVipPointsCompensation(10);  // smart fill is for VIP players
    int sent = 0;
    for (const char* fill : {"AutoFill", "SmartFill"}) {
        // The tile found here has to be one that can still be sent, also in the second round, when
        // another mission is already under way.
        Shown<MissionItemView>()->Object().Require<Button>().Tap();
        Step(0.5f);
        TapTwice(*Shown<MissionsPopup>(), fill);
        TapTwice(*Shown<MissionsPopup>(), "Deploy");
        Step(2);
        // One mission is active after the first round and two after the second, so a double tap on
        // Deploy sends just one.
        EXPECT_EQ(countActive(), ++sent) << fill;
    }
    // This is longer than either mission takes, so both can be concluded.
    Pass(TimeSpan::FromHours(25));
    Step(2);

    Shown<MissionItemView>()->Object().Require<Button>().Tap();
    Step(0.5f);
    TapTwice(*Shown<MissionsPopup>(), "Conclude");
    Step(4);
    // The test does not settle whether the mission succeeds, so it accepts loot as well as a
    // message. The tile has to go in both cases.
    if (Shown<GainedLootPopup>()) {
        ASSERT_NO_FATAL_FAILURE(CloseLoot());
    } else {
        TapTwice(*Shown<UI::TextMessagePopup>(), "Close");  // they have failed
    }
    Step(2);
    EXPECT_EQ(tiles(), all - 1);

    // One of the two missions was concluded by hand, so a single one is left for this button, and
    // the table loses its second tile.
    TapTwice(*table, "ClaimAll");
    Step(1);
    TapTwice(*Shown<MissionsClaimAllPopup>(), "Close");
    Step(2);
    EXPECT_EQ(tiles(), all - 2);
    EXPECT_EQ(countActive(), 0);
}

}  // namespace
}  // namespace Qarn
