/*
 * Plays through the invasion screen, its map and its battles in a lobby where invasion 7 is
 * running. The tests change the event under the open game by calling RunInvasion or EndInvasion
 * again, and the avatar level through the save. They then check what the screens show, where the
 * player is led and what the save has gained.
 */
#include <string>

#include "config/LibInvasionsData.h"
#include "data/json/JsonText.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "levels/locations/InvasionBattleLocation.h"
#include "map/WorldMapData.h"
#include "quests/Quest.h"
#include "screens/invasions/InvasionGameStateController.h"
#include "screens/invasions/InvasionGradeItemView.h"
#include "support/LobbyTest.h"
#include "support/RunningInvasion.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"

namespace Qarn {
namespace {

using Engine::TimeSpan;

class InvasionScreenTest : public LobbyTest {
protected:
    // The base class sets up the lobby before this member is initialised. Level 12 is just enough
    // for the Normal grade, while Hard needs 24.
    InvasionScreenTest() : invasion_(RunInvasion(7)) { Save().SetAvatarLevel(12); }

    // Goes back to Campaigns first, because a move to the screen that is already shown would not
    // enter it again, and it would keep showing the old state.
    void Open() {
        Manager().BackUpToState(GameStateId::Campaigns);
        Step(0.5f);
        Manager().GoTo(GameStateId::Invasion);
        Step(0.5f);
    }
    static const Engine::SceneObject& Grade(std::string_view name) {
        return Shown<InvasionGameStateController>()->Part(name);
    }
    static GameStateId Screen() { return Manager().CurrentGameState().StateId(); }
    // A failed ASSERT_TRUE leaves only this method, not the test that called it.
    void GoToMap() {
        Open();
        ASSERT_TRUE(Tap(Grade("Normal"), "Start", 2));
        WaitFor(GameStateId::WorldMap);
    }
    // The entry for the invasion and its grade has to exist, so call this after GoToMap.
    WorldProgress& Progress() const {
        return Save()
            .GetInvasionsProgress()
            .GetAllInvasionProgresses()
            .At(invasion_.id)
            .GetGradeProgress(InvasionGradeId::Normal)
            ->worldProgress;
    }
    // One message can follow another with a delay, so it keeps looking for eight seconds, even
    // while none is shown.
    void CloseMessages() {
        for (int i = 0; i < 8; ++i) {
            if (auto* popup = Shown<UI::TextMessagePopup>()) Tap(popup->Object(), "Close");
            Step(1);
        }
    }

    const GameConfigs::LibInvasion& invasion_;
};

TEST_F(InvasionScreenTest, AGradeOpensAtItsLevelAndStaysOpen) {
    const auto expect = [&](const char* grade, bool canStart, const char* text) {
        Open();
        const Engine::SceneObject& box = Grade(grade);
        // Stars belong to a grade that was begun, so they go together with the text "Continue".
        EXPECT_EQ(box.Part("Stars").IsActive(), std::string_view(text) == "Continue");
        EXPECT_EQ(box.Part("Start").IsActive(), canStart) << grade;
        EXPECT_EQ(box.Part<Engine::Label>(canStart ? "Start/Content/Text" : "Locked/Text").Text(), text);
    };
    Save().SetAvatarLevel(11);
    expect("Normal", false, "Opens at avatar level 12.");
    Save().SetAvatarLevel(24);
    expect("Hard", true, "Begin");
    // Records that the second grade, Hard, was begun. That is why it stays open at level 12, which
    // would not be enough to begin it.
    InvasionBattleLocation::Enter(invasion_, invasion_.grades.at(1));
    Save().SetAvatarLevel(12);
    expect("Hard", true, "Continue");
    // Another invasion has its own progress, so the level counts again and 12 is below 24.
    RunInvasion(8);
    expect("Hard", false, "Opens at avatar level 24.");
}

TEST_F(InvasionScreenTest, BeginnersHearOfItBeforeTheirFirstBattle) {
    // Leaves the map and enters it again, as the teaser is looked at after a fresh entry.
    const auto isAnnounced = [this] {
        Manager().GoTo(GameStateId::Campaigns);
        Step(0.5f);
        Manager().GoTo(GameStateId::WorldMap);
        Step(0.5f);
        return Shown<WorldMapGameStateController>()->Part("InvasionTeaser").IsActive();
    };
    EXPECT_TRUE(isAnnounced());
    EndInvasion();
    EXPECT_FALSE(isAnnounced());
    // An invasion runs again, so the teaser can only be missing because of the star earned below.
    RunInvasion(8);
    Shown<WorldMapGameStateController>()
        ->GetBattleLocation()
        .WorldProgress()
        ->GetOrCreateMapNodeProgress(3)
        .SetStarsEarned(1);
    EXPECT_FALSE(isAnnounced()) << "the home screen does so";
}

TEST_F(InvasionScreenTest, OnlyItsOwnTitleHasItsIcon) {
    const auto hasIcon = [] { return PanelsManager::Instance()->TopPanel().Object().Part("Place/Icon").IsActive(); };
    Open();
    EXPECT_TRUE(hasIcon());
    GoToMap();
    EXPECT_FALSE(hasIcon());
}

TEST_F(InvasionScreenTest, TellsItsEndOnceAndLeadsBack) {
    Open();
    // The same invasion, but with its end one second in the past. The open screen has to notice
    // this by itself.
    RunInvasion(7, TimeSpan::FromSeconds(-1));
    Step(1.5f);
    auto* message = Shown<UI::TextMessagePopup>();
    ASSERT_TRUE(message);
    // A tap after the end must neither start the grade nor open a second message: the same popup
    // is still there afterwards.
    Tap(Grade("Normal"), "Start");
    Step(2);
    EXPECT_EQ(Shown<UI::TextMessagePopup>(), message);
    EXPECT_EQ(Screen(), GameStateId::Invasion);
    Tap(message->Object(), "Close", 2);
    Step(1);
    EXPECT_EQ(Screen(), GameStateId::Campaigns);

    Manager().GoTo(GameStateId::Invasion);
    Step(2);
    EXPECT_EQ(Screen(), GameStateId::Campaigns) << "after the end";
    EXPECT_FALSE(Shown<UI::TextMessagePopup>());
}

TEST_F(InvasionScreenTest, TheEndDuringABattleTakesNothing) {
    GoToMap();
    // A victory on this node earns the milestone's reward, which the gems are compared with below.
    const std::int32_t milestone = invasion_.grades.front().milestones.front().mapNode;
    Shown<WorldMapGameStateController>()->HandleMapNodeSelected(
        *WorldMapData::Get(invasion_.grades.front().worldFilePath).GetMapNode(milestone));
    GoToBattle();
    ConfirmDeck();
    // The end comes between the start of the battle and its result.
    EndInvasion();
    EndBattle();
    // Read after the victory but before the battle is left, because the reward is paid on the way
    // out.
    const std::int32_t gems = Save().GetCurrency(CurrencyType::Gems);
    LeaveBattle();
    CloseMessages();
    EXPECT_GT(Progress().GetTotalStar(), 0);
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gems), gems + 10) << "the milestone’s reward";
    // The map and the invasion screen both belong to an event that is over.
    EXPECT_NE(Screen(), GameStateId::WorldMap);
    EXPECT_NE(Screen(), GameStateId::Invasion);
}

TEST_F(InvasionScreenTest, QuestsCountTheLastVictory) {
    QuestSlotProgress& slot = Save().GetQuestsProgress().GetOrCreateQuestSlotProgress("complete_invasion");
    // With a total of 9, a single count leaves the quest unfinished and its count readable.
    slot.Load(ParseJson(R"({"Quest": {"Id": "complete_invasion", "Total": 9}})"));
    GoToMap();
    constexpr std::int32_t Last = 3;
    // Each other node gets a victory and a star, so that winning node 3 completes the grade.
    for (const MapNodeData& node : WorldMapData::Get(invasion_.grades.front().worldFilePath).MapNodes()) {
        if (node.tag == Last) continue;
        Progress().GetOrCreateMapNodeProgress(node.tag).IncrementWonCount();
        Progress().GetOrCreateMapNodeProgress(node.tag).SetStarsEarned(1);
    }
    for (int victory = 1; victory <= 2; ++victory) {
        Shown<WorldMapGameStateController>()->HandleMapNodeSelected(
            *WorldMapData::Get(invasion_.grades.front().worldFilePath).GetMapNode(Last));
        GoToBattle();
        ConfirmDeck();
        EndBattle();
        // Checked before the battle is left, so the count must come with the result. The second
        // victory on the same node completes nothing new, and the count stays at 1.
        EXPECT_EQ(slot.Quest()->count, 1);
        LeaveBattle();
    }
}

}  // namespace
}  // namespace Qarn
