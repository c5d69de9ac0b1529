/*
 * Checks the tutorial's guide in a running lobby and in battles: how it moves through its script,
 * what it locks and frees, and where its hands point. Most scripts are small ones that the
 * fixture's helpers put together as JSON; Teach loads one and hands it to the manager. Tests then
 * raise global events, which start, complete, roll back or abort sections, and let time pass with
 * Step before they look at what is shown. A few tests use the game's own script to check how
 * existing progress in a save is taken into account. Hands also appear without a script, for
 * beginners who do nothing, so tests with hands of their own switch that help off first.
 */
#include "screens/tutorial/TutorialManager.h"

#include "battle/deck/BattleCardsController.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/ManaController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/hud/BattlePausePanel.h"
#include "battle/hud/hints/HintBarController.h"
#include "battle/input/BattleCameraController.h"
#include "config/LibTutorialData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "engine/input/Touches.h"
#include "engine/text/Label.h"
#include "engine/ui/layout/RectTransform.h"
#include "levels/hints/Hint.h"
#include "screens/cards/CardsGameStateController.h"
#include "screens/shop/NewShopGameStateController.h"
#include "screens/tutorial/TutorialGauntlets.h"
#include "screens/tutorial/TutorialNarrator.h"
#include "screens/tutorial/TutorialSmallMessage.h"
#include "screens/tutorial/UITouchBlocker.h"
#include "shell/input/EscManager.h"
#include "shop/NewShopGameStateData.h"
#include "support/LobbyTest.h"
#include "ui/PopupManager.h"
#include "ui/cards/upgrade/CardUpgradePopup.h"
#include "ui/kit/TabButton.h"
#include "ui/kit/UIObjectIdHolder.h"
#include "ui/prompts/PromptManager.h"

namespace Qarn {
namespace {

using GameConfigs::LibTutorialData;

class TutorialManagerTest : public LobbyTest {
protected:
    static TutorialManager& Guide() { return *TutorialManager::Instance(); }
    // The one that players see.
    static const LibTutorialData& Script() { return GameManager::Instance()->LibraryManager()->TutorialData(); }
    // Otherwise other hands would help a beginner who does nothing.
    static void KnowTheWay() {
        Save().GetTutorialSaveData().AddCompletedTutorialSection(TutorialSectionId::MORE_CAMPAIGNS);
    }
    // Passing takes both the flag and a star. Progress that doesn't exist yet is created, so a
    // node can be passed on a fresh save without those before it.
    static void PassNode(std::int32_t node) {
        auto& progress = Save()
                             .GetCampaignModeProgress()
                             .GetOrCreateCampaignProgress("meadow_normal")
                             .worldProgress.GetOrCreateMapNodeProgress(node);
        progress.SetIsPassed(true);
        progress.SetStarsEarned(1);
    }
    // Starts with a script whose sections are given as JSON.
    void Teach(const std::string& sections) {
        // An empty text gives a script without sections, which leaves just the help for beginners.
        data_.emplace();
        data_->Load(ParseJson("{\"Sections\":{" + sections + "}}"));
        Guide().Initialize(*data_);
    }
    // The text in "more" is put in before the closing brace as it is, so it has to begin with a
    // comma; the same holds for Say. Nothing is escaped, so names must not contain quotes.
    static std::string Section(const std::string& id, const std::string& start, const std::string& steps,
                               const std::string& more = "") {
        return "\"" + id + "\":{\"Id\":\"" + id + "\",\"Steps\":[" + steps + "],\"StartTrigger\":" + Event(start) +
               more + "}";
    }
    static std::string Event(const std::string& name) {
        return R"({"Type":"SIMPLE_EVENT","EventName":")" + name + "\"}";
    }
    // The id serves as the step's name and as its text key. The tests recognize a step by reading
    // the id from the message.
    static std::string Say(const std::string& id, const std::string& done, const std::string& more = "") {
        return "{\"StepId\":\"" + id + R"(","Actions":[{"Type":"SHOW_SMALL_MESSAGE","TextKey":")" + id +
               "\"}],\"CompletionTrigger\":" + Event(done) + more + "}";
    }
    static void Raise(std::string_view event) { GlobalNotifier::Instance().Trigger(event); }
    // Lets a moment pass first, so that the last event can show its message or remove the old one.
    // Without a message the text is empty.
    std::string Message() {
        Step(0.1f);
        const auto* message = Shown<TutorialSmallMessage>();
        return message ? message->Part<Engine::Label>("Text").Text() : "";
    }
    static bool HasCompleted(TutorialSectionId id) {
        return Save().GetTutorialSaveData().HasCompletedTutorialSection(id);
    }

    // Kept beyond Teach so that a test can initialize the guide with the same script again.
    std::optional<LibTutorialData> data_;
};

// The first section has the steps "One", "Two", "never" and "end". It is taken through a rollback,
// a reset and an abort before it is completed, while the second section tries to start in between.
TEST_F(TutorialManagerTest, RunsOneSectionAtATimeToItsEnd) {
    const std::string clear = R"({"StepId":"end","Actions":[{"Type":"CLEAR_TUTORIAL_UI","UITypeFlags":2}]})";
    // The step "never" asks for avatar level 90, which the player doesn't have, so it is passed
    // over. Otherwise the section would hang there, as nothing raises its event.
    Teach(Section("BATTLE_1", "Start",
                  Say("One", "Next") + "," +
                      Say("Two", "Next", ",\"RollbackTrigger\":" + Event("Again") + ",\"RollbackStepId\":\"One\"") +
                      "," + R"({"StepId":"never","Actions":[],"CompletionTrigger":)" + Event("Never") +
                      R"(,"StepConditions":[{"Type":"HAS_REACHED_AVATAR_LEVEL","RequiredAvatarLevel":90}]},)" + clear,
                  ",\"ResetTrigger\":" + Event("Reset") + ",\"AbortTrigger\":" + Event("Leave")) +
          "," + Section("BATTLE_2", "Start2", Say("Other", "Next")));
    // An event that completes a step does nothing while no section runs.
    Raise("Next");
    EXPECT_EQ(Message(), "");
    Raise("Start");
    Raise("Start2");  // has to wait until the first section has ended
    EXPECT_EQ(Message(), "One");
    Raise("Next");
    EXPECT_EQ(Message(), "Two");
    // "Again" belongs to "Two" and leads back to the step it names, while "Reset" below belongs to
    // the section and leads to its beginning.
    Raise("Again");
    EXPECT_EQ(Message(), "One");
    Raise("Next");
    Raise("Reset");
    EXPECT_EQ(Message(), "One");
    Raise("Leave");
    // The early "Start2" wasn't kept: the end of the first section doesn't start the second, which
    // needs its event once more.
    EXPECT_EQ(Message(), "");
    EXPECT_FALSE(HasCompleted(TutorialSectionId::BATTLE_1));
    // An aborted section isn't completed, so it can start again. The two "Next" events finish
    // "One" and "Two", and the last step clears the message and needs no event.
    Raise("Start");
    Raise("Next");
    Raise("Next");
    EXPECT_EQ(Message(), "");
    EXPECT_TRUE(HasCompleted(TutorialSectionId::BATTLE_1));
    // Once completed, a section no longer answers to its start.
    Raise("Start");
    EXPECT_EQ(Message(), "");
    Raise("Start2");
    EXPECT_EQ(Message(), "Other");
    Guide().Initialize(*data_);  // another login
    EXPECT_EQ(Message(), "");
}

// However a section ends, the player can do everything again.
TEST_F(TutorialManagerTest, FreesWhatItHasLocked) {
    // One step takes five things away: it stalls the battle, locks the cards, stops moving and
    // zooming the camera, ignores the back key and blocks touches except on one object.
    const std::string lock =
        R"({"StepId":"lock","Actions":[{"Type":"TOGGLE_BATTLE_STALLED","StallBattle":true},)"
        R"({"Type":"TOGGLE_BATTLE_CARDS_LOCKED","LockCards":true},{"Type":"TOGGLE_PAN_PINCH_ENABLED","EnablePanPinch":false},)"
        R"({"Type":"TOGGLE_ESCAPE_PROCESSING_ENABLED","EnableProcessing":false},)"
        R"({"Type":"TOGGLE_UI_TOUCH_BLOCKED","BlockTouch":true,"TouchableUIObjectId":"FastForward"}],"CompletionTrigger":)" +
        Event("Next") + "}";
    Teach(Section("BATTLE_1", "BattleShown", lock, ",\"AbortTrigger\":" + Event("Leave")));
    StartBattle();
    // Takes the stalled battle as the measure and expects cards, camera and touch blocker to agree
    // with it, so a lock that is left behind fails here. The back key is checked separately below.
    const auto isLocked = [&] {
        const bool isStalled = Fight().BattleTimer().Stalled();
        EXPECT_EQ(Fight().BattleCardsController().BattleCards()[0].IsLocked(), isStalled);
        EXPECT_EQ(Fight().BattleCameraController().PanPinchEnabled(), !isStalled);
        Step(0.1f);
        EXPECT_EQ(Shown<UITouchBlocker>() != nullptr, isStalled);
        return isStalled;
    };
    // The section is aborted, then cleaned up from outside, then completed. Completion has to come
    // last, because a completed section wouldn't start again for another round.
    for (const auto& end :
         {std::function<void()>([] { Raise("Leave"); }), std::function<void()>([] { Guide().Cleanup(); }),
          std::function<void()>([] { Raise("Next"); })}) {
        Guide().Initialize(*data_);
        Raise("BattleShown");
        EXPECT_TRUE(isLocked());
        end();
        EXPECT_FALSE(isLocked());
        const auto& pausePanel = Fight().BattleOverlay().PausePanel().Object();
        // The first press opens the pause and the second closes it, which also leaves the battle
        // running for the next round.
        for (const bool isOpen : {true, false}) {
            GameManager::Instance()->EscManager()->ProcessEsc();
            Step(1);
            EXPECT_EQ(pausePanel.IsActive(), isOpen) << "the back key is still blocked";
        }
    }
}

// Hands follow what they point to, and hide while it is gone.
TEST_F(TutorialManagerTest, PointsToWhatMoves) {
    KnowTheWay();
    // The hand points 30 to the right of an object called "Here", which doesn't exist yet.
    Teach(Section(
        "BATTLE_1", "Start",
        R"({"StepId":"tap","Actions":[{"Type":"GAUNTLET_TAP","TapPoint":{"Type":"UI_OBJECT","UiObjectId":"Here","Offset":{"x":30,"y":0}}}],"CompletionTrigger":)" +
            Event("Next") + "}"));
    Raise("Start");
    Step(HintDelay + 0.1f);
    // The hand is there but shrunk to nothing, as it has no target.
    EXPECT_EQ(Shown<TutorialGauntletTap>()->Object().LocalScale().x, 0);
    auto& target = Engine::SceneObject::Create("Target", &UI::PopupManager::Instance()->GetPopupsHolder());
    target.Add<Engine::RectTransform>().SetSize({10, 10});
    UIObjectIdUtils::AddHolderWithId(target, "Here");
    // With the offset the hand has to be at 130 and then at 230, so it follows the target after it
    // has appeared.
    for (const float x : {100, 200}) {
        target.SetPosition({x, 0, 0});
        Step(0.1f);
        EXPECT_NEAR(Shown<TutorialGauntletTap>()->Object().Position().x, x + 30, 0.1f);
    }
}

// No section runs here, so the hand comes from the idle time alone.
TEST_F(TutorialManagerTest, HelpsBeginnersWhoDoNothing) {
    Teach("");
    Step(10);
    const auto* hand = Shown<TutorialGauntletTap>();
    ASSERT_TRUE(hand);
    const auto& next = UIObjectIdHolder::Find("NextBattle")->Object().GetRectTransform();
    EXPECT_EQ(Engine::Vec2(hand->Object().Position()), next.WorldBounds().Center());
    // A touch in the corner, far from the target, is enough to remove the hand.
    Engine::Touches::Press(0, {1, 1});
    Engine::Touches::Release(0);
    Step(0.1f);
    EXPECT_FALSE(Shown<TutorialGauntletTap>());
    // The same ten seconds bring no hand once this section counts as completed, so it was the
    // player's progress that ended the help.
    KnowTheWay();
    Step(10);
    EXPECT_FALSE(Shown<TutorialGauntletTap>());
}

TEST_F(TutorialManagerTest, HelpsBeginnersInABattleOnlyWhileItRuns) {
    Teach("");
    StartBattle();
    // Either kind of hand will do, since the help in a battle may tap or drag.
    const auto hasHand = [this](float seconds) {
        Step(seconds);
        return Shown<TutorialGauntletTap>() || Shown<TutorialGauntletDrag>();
    };
    EXPECT_TRUE(hasHand(6));
    // The back key opens the pause and, pressed again, closes it. The hand goes within a moment,
    // but it takes a new spell of doing nothing to bring it back.
    GameManager::Instance()->EscManager()->ProcessEsc();
    EXPECT_FALSE(hasHand(0.1f)) << "the pause covers what it points to";
    GameManager::Instance()->EscManager()->ProcessEsc();
    EXPECT_TRUE(hasHand(6));
    Fight().SetShouldEndBattleFlag();
    EXPECT_FALSE(hasHand(0.1f)) << "so does the result";
}

// A defeat leads to the cards. There nobody is asked for what he can't pay.
TEST_F(TutorialManagerTest, HelpsBeginnersToBetterCards) {
    Teach("");
    // Level, gold and wood are enough for an upgrade, so the hand leads to the card and then to
    // the button that upgrades it. When the gold is taken away, it points to the way out instead.
    Save().SetAvatarLevel(2);
    Save().AddCurrency(CurrencyType::Gold, 500, "Test");
    Save().AddMaterial(MaterialId::WOOD_1, 300);
    GameManager::Instance()->ChangeGameState(GameStateId::Cards);
    Step(1);
    const auto& screen = Shown<CardsGameStateController>()->Object();
    const auto expectHandAt = [&](const Engine::SceneObject& target) {
        Step(9);  // each hand stays for 8 seconds
        const auto* hand = Shown<TutorialGauntletTap>();
        // Leaves just this lambda when there is no hand; the test itself goes on with the next
        // target.
        ASSERT_TRUE(hand) << target.Name();
        const Engine::Vec2 center = target.GetRectTransform().WorldBounds().Center();
        EXPECT_LT(glm::distance(Engine::Vec2(hand->Object().Position()), center), 1) << target.Name();
    };
    expectHandAt(screen.Part("TOWER_ARCHER_COMMON"));
    Tap(screen, "TOWER_ARCHER_COMMON");
    Step(1);
    const auto& popup = Shown<CardUpgradePopup>()->Object();
    expectHandAt(popup.Part("Upgrade"));
    Save().SubtractCurrency(CurrencyType::Gold, Save().GetCurrency(CurrencyType::Gold), "Test");
    expectHandAt(popup.Part("Close"));
}

// The id by which a hand would find the button is gone without energy, while the button itself
// stays active.
TEST_F(TutorialManagerTest, PointsToNoBattleThatThePlayerCannotPay) {
    auto& level = OpenLevel();
    Step(2);
    EXPECT_TRUE(UIObjectIdHolder::FindVisible("Play"));
    Save().SubtractCurrency(CurrencyType::Energy, Save().GetCurrency(CurrencyType::Energy), "Test");
    Step(2);
    EXPECT_FALSE(UIObjectIdHolder::FindVisible("Play"));
    EXPECT_TRUE(level.Part("Play").IsActive()) << "the player can still touch it";
}

TEST_F(TutorialManagerTest, RewardsWaitForTheNarrator) {
    KnowTheWay();
    Teach("");
    // One line without content, so a single tap ends the narrator.
    const std::vector<GameConfigs::LibNarratorDialogue> lines(1);
    Guide().ShowNarrator(lines);
    bool hasReward = false;
    // Runs when its turn in the queue comes, and is done at once. The flag therefore tells whether
    // the queue was held back.
    GameManager::Instance()->PromptManager()->EnqueuePrompt([&] {
        hasReward = true;
        return Engine::Promise<>::Resolved();
    });
    Step(2);
    EXPECT_FALSE(hasReward);
    Shown<TutorialNarrator>()->Object().Require<Engine::Button>().Tap();
    Step(1);
    EXPECT_TRUE(hasReward);
}

// The section's message is up and waits for "Next", which isn't raised, so the hint has to appear
// beside a lesson that is still running.
TEST_F(TutorialManagerTest, HintsOfLevelsDontWaitForLessons) {
    KnowTheWay();
    Teach(Section("BATTLE_1", "BattleShown", Say("One", "Next")));
    StartBattle();
    Step(HintDelay + 0.5f);
    const Hint hint;
    Fight().HintBarController()->ShowHint(hint);
    EXPECT_TRUE(Shown<GameBarHint>());
}

// Whoever comes to the shop for something else finds the way to the chest.
TEST_F(TutorialManagerTest, LeadsToTheChestFromOtherPagesOfTheShop) {
    KnowTheWay();
    PassNode(1);
    Save().GetChestsSaveData().AddChest(ChestId::DAILY, 1);
    Teach(Section("FIRST_CHEST", "TransitionFinished",
                  R"({"StepId":"chest","Actions":[{"Type":"ATTACH_IDS_TO_CHEST_ITEMS"}],"CompletionTrigger":)" +
                      Event("Next") + "}"));
    GameManager::Instance()->ChangeGameState(GameStateId::Shop,
                                             std::make_shared<NewShopGameStateData>(ShopCategory::Gems));
    Step(1);
    // Tells which object bears the chest button's id at the moment. On the page with the gems it
    // is the tab that leads to the chests; once that is open, the id has moved to the chest's own
    // button.
    const auto target = [] {
        const auto* holder = UIObjectIdHolder::FindVisible(UIObjectIdUtils::CHEST_ITEM_UNLOCK_BUTTON);
        return holder ? holder->Object().Name() : "";
    };
    EXPECT_EQ(target(), "ChestsTab");
    Shown<NewShopGameStateController>()->Part<UI::TabButton>("Tabs/ChestsTab").Open();
    Step(0.5f);
    EXPECT_EQ(target(), "Buy");
}

// Who has won a section's battle isn't taught how to fight it.
TEST_F(TutorialManagerTest, OldSavesKnowWhatTheyHavePassed) {
    // The node has to be passed before Initialize, which compares the save with the script and
    // completes the sections that are no longer needed.
    PassNode(1);
    Guide().Initialize(Script());
    EXPECT_TRUE(HasCompleted(TutorialSectionId::BATTLE_1));
    EXPECT_FALSE(HasCompleted(TutorialSectionId::BATTLE_2));
}

TEST_F(TutorialManagerTest, OldSavesWithTheHomeScreenSeeNothingOfTheGuide) {
    // Passing the third node completes the whole script, not just the sections of the battles.
    PassNode(3);
    Guide().Initialize(Script());
    for (const auto& [id, section] : Script().Sections()) EXPECT_TRUE(HasCompleted(id)) << Engine::Enum::Name(id);
}

// Otherwise it would ask for what the player can't pay.
TEST_F(TutorialManagerTest, HandsWaitUntilACardCanBePlayed) {
    KnowTheWay();
    Teach(Section("BATTLE_1", "BattleShown",
                  R"({"StepId":"build","Actions":[{"Type":"ATTACH_IDS_TO_BATTLE_CARDS"},{"Type":"GAUNTLET_DRAG",)"
                  R"("StartPoint":{"Type":"UI_OBJECT","UiObjectId":"CardCommonArcher"},"EndPoint":{"Type":"AVATAR"}}],)"
                  R"("CompletionTrigger":)" +
                      Event("Next") + "}"));
    ChooseLevel();
    WaitFor(GameStateId::Battle);
    Shown<BattleDeckController>()->ToBattle();  // with the cards of a new player
    // The section keeps running through both rounds and its hand exists in both. When the mana is
    // spent, the hand is merely scaled to nothing, until a card can be paid for.
    for (const bool canPay : {true, false}) {
        if (!canPay) Fight().ManaController().TrySpendMana(Fight().ManaController().CurrentMana());
        Step(HintDelay + 0.1f);
        EXPECT_EQ(Shown<TutorialGauntletDrag>()->Object().LocalScale().x > 0, canPay);
    }
}

// Somebody who leaves the deck in the middle of its lesson gets it again with the next deck.
TEST_F(TutorialManagerTest, ExplainsTheDeckUntilItHasTheNewCard) {
    Guide().Initialize(Script());
    WinFirstBattle();
    Save().GetAvatarSaveData().SetAvatarLevel(2);
    // Leaving the battle ends the section without completing it. The second round proves this, as
    // a completed section wouldn't be active with the next deck.
    for (int i = 0; i < 2; ++i) {
        ChooseLevel();
        WaitFor(GameStateId::Battle);
        Step(HintDelay + 0.5f);
        EXPECT_TRUE(Guide().IsActive(TutorialSectionId::FILL_BATTLE_DECK));
        const auto* hand = Shown<TutorialGauntletDrag>();
        ASSERT_TRUE(hand);
        EXPECT_GT(hand->Object().LocalScale().x, 0);
        GameManager::Instance()->EscManager()->ProcessEsc();
        WaitFor(GameStateId::WorldMap);
        EXPECT_FALSE(Guide().IsActive(TutorialSectionId::FILL_BATTLE_DECK));
    }
}

}  // namespace
}  // namespace Qarn
