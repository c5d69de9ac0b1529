/*
 * Plays through what surrounds a battle, from the choice of a deck to the result, and checks what
 * each way out changes in the save. The tests call the handlers behind the buttons or tap the
 * buttons themselves, then let time pass with Step or WaitFor, because screens and popups change
 * over several frames. A fight counts from its first wave: only then does it cost energy, count
 * for a quest or leave a trace when it is interrupted. That is why the helpers and many tests call
 * a wave before they end, restart or abandon a fight.
 */
#include "screens/battle/BattleGameState.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "battle/autoplay/AutoplayController.h"
#include "battle/deck/BattleCardsController.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/LifeController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/hud/BattlePausePanel.h"
#include "battle/units/UnitsController.h"
#include "battle/waves/WaveController.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "data/json/JsonText.h"
#include "engine/scene/SceneObject.h"
#include "engine/script/PlayerInput.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "levels/locations/TestBattleLocation.h"
#include "network/PingManager.h"
#include "quests/Quest.h"
#include "screens/battle/BattleResultOverlay.h"
#include "support/CapturedLog.h"
#include "support/LobbyTest.h"
#include "ui/PopupManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/purchases/NotEnoughEnergyPopup.h"

namespace Qarn {
namespace {

using testing::AnyOf, testing::ElementsAre, testing::IsEmpty;

// The helpers act on whatever is shown at the moment, so a test must have brought up the right
// screen before it calls them.
class BattleGameStateTest : public LobbyTest {
protected:
    // Ends the battle with all lives, or with none.
    void EndBattle(bool isWon) {
        // Without a wave the battle wouldn't have begun, and its end would bring and cost nothing.
        Fight().WaveController().CallWaveButtonClicked();
        if (!isWon) Fight().LifeController().TakeDamage(100);
        // The flag only asks for the end; the battle ends during the step that follows.
        Fight().SetShouldEndBattleFlag();
        Step(0.1f);
        // A failed ASSERT leaves only this helper, and the calling test goes on.
        ASSERT_TRUE(Shown<BattleResultOverlay>());
    }
    // Presses a button of the question that is asked, or else of the result of a defeat.
    static void Tap(std::string_view button) {
        // A question is searched first, but a button that it lacks is looked for in the result
        // beneath. After one "Again" the question is open, so a second "Again" still reaches the
        // result. A button found in neither place is ignored, which the tests with several taps in
        // one frame need.
        const auto* question = Shown<UI::YesNoPopup>();
        const auto* result = Shown<BattleResultOverlay>();
        const Engine::SceneObject* object = question ? question->Object().FindPart(button) : nullptr;
        if (!object && result) {
            object = result->Part("DefeatButtons").FindPart(button);
        }
        if (object) object->Require<Engine::Button>().Tap();
    }
};

TEST_F(BattleGameStateTest, KeepsWhatAVictoryBrings) {
    const std::int32_t gold = Save().GetCurrency(CurrencyType::Gold), energy = Save().GetCurrency(CurrencyType::Energy);
    // Empties the player log up to its latest entry, so that entries found later come from this
    // battle.
    Save().ClearPlayerLogEntriesUptoRunningNumber(Save().GetLatestRunningNumber());
    FuseEvolveCardSaveData& cards = Save().GetFuseEvolveCardSaveData();
    StartBattle();
    // The slot is opened after the start, so that the end of this very battle has to close it.
    cards.SetVideoAdSlot(true);
    cards.SetVideoAdSlotCard(FuseEvolveCardIdentSaveLump(cards.GetAllCards().front()->CardDescriptor().Ident()));
    EXPECT_FALSE(GameManager::Instance()->PingManager()->IsAutoPinging());
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Energy), energy) << "the first wave costs it";
    EndBattle(true);
    const LevelData& level = Fight().Level();
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Energy), energy - 5);
    EXPECT_FALSE(cards.VideoAdSlot() || cards.VideoAdSlotCard()) << "it was open for one battle";
    // A victory with all lives gives three stars. The reward of the second is gold and has to be
    // part of the sum below, so its type is checked first.
    const RewardItem& secondStar = level.Reward().at(1);
    ASSERT_EQ(secondStar.type, RewardItemType::GOLD);
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gold), gold + level.RewardGold() + secondStar.count);
    EXPECT_EQ(Save().GetChestsSaveData().GetStarChestProgress().UnassignedStars(), 3);
    EXPECT_EQ(Save().GetAvatarSaveData().GetAvatarExperience(), level.AvatarXp());
    const MapNodeProgress& node = *Fight().BattleLocation().GetMapNodeProgress();
    EXPECT_EQ(node.StarsEarned(), 3);
    EXPECT_EQ(node.WonCount(), 1);
    EXPECT_EQ(node.PlayCount(), 1);
    std::vector<std::string> log;
    // The log also holds entries about other things, so only those that name this level are
    // compared.
    for (const PlayerLogEntry& entry : Save().GetPlayerLogEntries()) {
        if (entry.target1 == "level/first_steps") log.push_back(entry.command);
    }
    // When the server has confirmed a store, its entries leave the save.
    EXPECT_THAT(log, AnyOf(IsEmpty(), ElementsAre("BattleEnd"), ElementsAre("BattleBegin", "BattleEnd"),
                           ElementsAre("BattleEnter", "BattleBegin", "BattleEnd")));

    Manager().GoTo(GameStateId::Cards);  // another finger was faster, so the heroes cheer unseen
    Step(3);
    Manager().Back();
    Step(0.1f);
    Shown<BattleResultOverlay>()->Leave();
    WaitFor(GameStateId::WorldMap);
    EXPECT_TRUE(GameManager::Instance()->PingManager()->IsAutoPinging());
    StartBattle();
    EXPECT_EQ(Fight().BattleLocation().LevelFilePath(), "level/horseshoe") << "the next level is open now";
}

TEST_F(BattleGameStateTest, WhoseBattleWasInterruptedIsToldOnce) {
    // Logs in again as after a restart of the game and tells whether a message names the level.
    // The two seconds give the popup time to appear. With no popup the result is false, before its
    // text is touched.
    const auto isTold = [&] {
        GameManager::Instance()->Relogin();
        WaitFor(GameStateId::WorldMap);
        Step(2);
        const auto* popup = Shown<UI::TextMessagePopup>();
        return popup && popup->Part<Engine::Label>("Message").Text().find("First Steps") != std::string::npos;
    };
    StartBattle();
    EXPECT_FALSE(BattleRecord::TakeInterruptedLevel()) << "it hasn't begun, and has cost nothing";
    EndBattle(true);
    // A battle that was fought to its end isn't an interrupted one.
    EXPECT_FALSE(BattleRecord::TakeInterruptedLevel());
    Step(1.5f);
    // Starts the same level again and calls a wave, so that the next login comes in the middle of
    // a fight.
    Shown<BattleResultOverlay>()->Again();
    Tap("Yes");
    Step(1);
    ChooseDeck();
    Fight().WaveController().CallWaveButtonClicked();
    Step(0.1f);
    EXPECT_TRUE(isTold());
    // The first login has used up the record, so the second must stay silent.
    EXPECT_FALSE(isTold());
}

TEST_F(BattleGameStateTest, PlayersChooseTheirCardsBeforeEachFight) {
    ChooseLevel();
    WaitFor(GameStateId::Battle);
    // A defeat comes first and then a victory, since both results offer another try and both must
    // lead back to the choice of cards.
    for (const bool isWon : {false, true}) {
        ASSERT_TRUE(Shown<BattleDeckController>());
        ChooseDeck();
        EXPECT_EQ(Fight().BattleCardsController().BattleCards().size(), 4u);
        EXPECT_EQ(Fight().UnitsController().Heroes().size(), 1) << "the avatar";
        EndBattle(isWon);
        Step(1.5f);
        Shown<BattleResultOverlay>()->Again();
        Tap("Yes");
        Step(1);
    }
    EXPECT_TRUE(Shown<BattleDeckController>());
}

TEST_F(BattleGameStateTest, WhatIsImprovedAndPutOnBeforeTheFightCounts) {
    constexpr FuseEvolveCardIdent Archer{CardBaseId::TOWER_ARCHER, CardRarity::COMMON};
    ChooseLevel();
    WaitFor(GameStateId::Battle);
    // The cards open on top of the battle, which has already been entered. What changes there has
    // to reach the fight all the same, although the deck was shown before.
    Shown<BattleDeckController>()->ShowCards();
    Step(1);
    ASSERT_EQ(Manager().CurrentGameState().StateId(), GameStateId::Cards);
    FuseEvolveCardSaveData& cards = Save().GetFuseEvolveCardSaveData();
    cards.GetLumpByCardId(Archer)->GetCard().SetRank(2);
    // Taken before the armour is added, as the hero of the fight must have more health than this.
    const float health = Save().GetAvatarSaveData().GetAvatarUnitType().health;
    cards.AddFuseEvolveCard(GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor(
        {CardBaseId::ARMOR_BASIC, CardRarity::COMMON}));  // puts itself on
    Manager().Back();
    Step(1);
    ChooseDeck();
    ASSERT_EQ(Fight().UnitsController().Heroes().size(), 1);
    EXPECT_GT(Fight().UnitsController().Heroes()[0]->Type().health, health);
    const auto& hand = Fight().BattleCardsController().BattleCards();
    const auto archer =
        std::ranges::find(hand, Archer, [](const BattleCard& card) { return card.GetCard().CardDescriptor().Ident(); });
    // The iterator is dereferenced next, so the test has to stop here if the archer isn't in the
    // hand.
    ASSERT_NE(archer, hand.end());
    EXPECT_EQ(archer->GetCard().Rank(), 2);

    EndBattle(false);
    // The result has to hide while the cards are open and come back afterwards, or the player
    // couldn't leave the battle.
    Shown<BattleResultOverlay>()->UpgradeCards();
    Step(1);
    EXPECT_FALSE(Shown<BattleResultOverlay>()) << "it would cover the cards";
    Manager().Back();
    Step(1);
    EXPECT_TRUE(Shown<BattleResultOverlay>());
}

TEST_F(BattleGameStateTest, ARestartedFightCountsAsFought) {
    QuestSlotProgress& slot = Save().GetQuestsProgress().GetOrCreateQuestSlotProgress("test");
    // The slot gets a quest for nine battles with none fought, so the count moves by one for each
    // fight without completing it.
    slot.Load(ParseJson(R"({"Quest": {"Id": "battle", "Count": 0, "Total": 9}})"));
    // Restarts from the pause panel, chooses the deck again and returns the count of the quest
    // after that.
    const auto restart = [&] {
        Fight().BattleOverlay().PausePanel().RestartClicked();
        Step(0.1f);
        ChooseDeck();
        return slot.Quest()->count;
    };
    StartBattle();
    EXPECT_EQ(restart(), 0) << "no enemy had come";
    // This wave makes the difference: the same restart counted nothing before it and counts one
    // battle after it.
    Fight().WaveController().CallWaveButtonClicked();
    EXPECT_EQ(restart(), 1);
    EndBattle(false);
    EXPECT_EQ(slot.Quest()->count, 2);
    Step(1.5f);
    Tap("Again");
    Tap("Yes");
    EXPECT_EQ(slot.Quest()->count, 2) << "the result has counted it";
    // The restarted fight counted for the quest, but only the one that was fought to its end is a
    // defeat on the map.
    EXPECT_EQ(Fight().BattleLocation().GetMapNodeProgress()->LostCount(), 1);
}

TEST_F(BattleGameStateTest, ADefeatBringsHalf) {
    const std::int32_t gold = Save().GetCurrency(CurrencyType::Gold);
    StartBattle();
    EndBattle(false);
    // Whole numbers are halved, so an odd reward is rounded down: 75 would bring 37.
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gold), gold + Fight().Level().RewardGold() / 2);
    EXPECT_EQ(Fight().BattleLocation().GetMapNodeProgress()->LostCount(), 1);
    Shown<BattleResultOverlay>()->Again();
    Tap("Yes");
    // The battle is reset as soon as Yes is tapped, while the result is checked only after the
    // next frame.
    EXPECT_FALSE(Fight().BattleStarted());
    Step(0.1f);
    EXPECT_FALSE(Shown<BattleResultOverlay>());
    ChooseDeck();
    EndBattle(true);
    // The earlier defeat doesn't lower what a later victory earns.
    EXPECT_EQ(Fight().BattleLocation().GetMapNodeProgress()->StarsEarned(), 3);
}

// Otherwise a beginner who follows hands would go back and forth.
TEST_F(BattleGameStateTest, ADefeatLeadsToTheCardsWhileOneCanBeImproved) {
    // The level, the gold and the wood together make sure that some card can be improved.
    Save().SetAvatarLevel(2);
    Save().AddCurrency(CurrencyType::Gold, 500, "Test");
    Save().AddMaterial(MaterialId::WOOD_1, 300);
    StartBattle();
    EndBattle(false);
    Step(1.5f);
    const auto isOffered = [] {
        return Shown<BattleResultOverlay>()->Part("DefeatButtons").Part("Upgrade").IsActive();
    };
    EXPECT_TRUE(isOffered());
    Tap("Upgrade");
    Step(1);
    EXPECT_TRUE(GameManager::Instance()->IsIn(GameStateId::Cards));
    // All gold is taken while the cards are open. The result was already shown with its upgrade
    // button, so it has to decide anew when the player returns.
    Save().SubtractCurrency(CurrencyType::Gold, Save().GetCurrency(CurrencyType::Gold), "Test");
    Manager().Back();
    Step(1);
    EXPECT_FALSE(isOffered());
}

TEST_F(BattleGameStateTest, EachButtonOfTheResultWorksOnce) {
    // The first tap that decides wins. In the second case Leave is tapped beneath the open
    // question, so the later Yes has no effect; in the third case Yes comes first and Leave is too
    // late.
    const struct {
        std::vector<std::string_view> taps;  // all in one frame
        bool leadsToDeck;
    } cases[] = {
        {{"Again", "Again", "Yes", "Yes"}, true},
        {{"Again", "Leave", "Yes"}, false},
        {{"Again", "Yes", "Leave"}, true},
        {{"Leave", "Leave", "Again"}, false},
    };
    for (const auto& [taps, leadsToDeck] : cases) {
        SCOPED_TRACE(taps.front());
        // The cases share one lobby. A case that led to the deck leaves it open for the next,
        // which then only has to choose; after a Leave the next case starts from the map.
        if (Manager().CurrentGameState().StateId() == GameStateId::WorldMap) {
            StartBattle();
        } else {
            ChooseDeck();
        }
        EndBattle(false);
        Step(1.5f);
        // No step lies between the taps, so buttons may still be there although an earlier tap has
        // settled the matter.
        for (const std::string_view button : taps) Tap(button);
        if (leadsToDeck) {
            Step(1);
            EXPECT_TRUE(Shown<BattleDeckController>());
        } else {
            WaitFor(GameStateId::WorldMap);
        }
        EXPECT_FALSE(Shown<BattleResultOverlay>());
        EXPECT_FALSE(UI::PopupManager::Instance()->IsPopupVisible());
    }
}

TEST_F(BattleGameStateTest, NoBattleBeginsWithoutEnergy) {
    UI::PopupManager& popups = *UI::PopupManager::Instance();
    // Leaves 4 energy, one less than the 5 that a battle costs.
    const auto loseEnergy = [] {
        Save().SubtractCurrency(CurrencyType::Energy, Save().GetCurrency(CurrencyType::Energy) - 4, "Test");
    };
    const auto drinkPotion = [] {
        const auto& popup = *Shown<NotEnoughEnergyPopup>();
        popup.Part<Engine::Button>("Potions/EnergyPotion").Tap();
    };
    // Three potions for the three times that energy is missing: at a restart, after a defeat and
    // on the map.
    Save().AddMaterial(MaterialId::ITEM_ENERGY_1, 3);
    StartBattle();
    Fight().WaveController().CallWaveButtonClicked();
    loseEnergy();
    Fight().BattleOverlay().HandleEscKey();
    Step(0.5f);
    Fight().BattleOverlay().PausePanel().RestartClicked();
    Step(0.5f);
    // The refused restart must leave the running fight as it was: begun and paused, with only the
    // popup on top.
    EXPECT_EQ(popups.OpenedPopupsCount(), 1);
    EXPECT_TRUE(Fight().BattleStarted());
    EXPECT_TRUE(Fight().BattlePaused());
    // The potion also carries out what had been refused, so the deck can be chosen without another
    // tap on restart.
    drinkPotion();
    Step(0.5f);
    ChooseDeck();
    EXPECT_FALSE(Fight().BattleStarted()) << "it begins anew";
    EXPECT_FALSE(Fight().BattlePaused());
    EXPECT_FALSE(Fight().BattleOverlay().PausePanel().Object().IsActive());

    EndBattle(false);
    loseEnergy();
    Step(1.5f);
    Tap("Again");
    Tap("Yes");
    Step(0.5f);
    // The result stays until the energy is there, or the player would be left without a screen to
    // act on.
    EXPECT_TRUE(Shown<BattleResultOverlay>());
    drinkPotion();
    Step(0.5f);
    ChooseDeck();
    EXPECT_FALSE(Fight().BattleStarted()) << "the player needn't confirm it twice";

    loseEnergy();
    Fight().BattleOverlay().PausePanel().ExitClicked();
    WaitFor(GameStateId::WorldMap);
    ChooseLevel();
    // The choice of the level and the lack of energy each have their popup here. The map stays
    // until the potion is drunk, which then leads on to the battle.
    EXPECT_EQ(popups.OpenedPopupsCount(), 2);
    Step(0.5f);
    EXPECT_EQ(Manager().CurrentGameState().StateId(), GameStateId::WorldMap);
    drinkPotion();
    WaitFor(GameStateId::Battle);
}

// A new player has met nobody yet, so the bestiary is only a picture.
TEST_F(BattleGameStateTest, TheBestiaryCoversThePausePanel) {
    StartBattle();
    Fight().BattleOverlay().HandleEscKey();
    Step(0.5f);
    // Checked before and after, because the later answer means something only if the button could
    // be touched at first.
    EXPECT_TRUE(Engine::PlayerInput::CanTouch("PausePanel/Leave"));
    Fight().BattleOverlay().PausePanel().BestiaryClicked();
    Step(0.5f);
    EXPECT_EQ(Manager().CurrentGameState().StateId(), GameStateId::Bestiary);
    EXPECT_FALSE(Engine::PlayerInput::CanTouch("PausePanel/Leave"));
}

TEST_F(BattleGameStateTest, AutoplayCostsOneChargeInEachBattle) {
    const auto charges = [] { return Save().GetMaterial(MaterialId::ITEM_AUTOMATON_CHARGE_1); };
    StartBattle();
    const auto& root = Fight().BattleOverlay().Object();
    // The reference is used across all restarts below, since a restart keeps the overlay and its
    // toggle.
    auto& toggle = root.Part<Engine::Toggle>("Hud/Speed/Automaton");
    EXPECT_FALSE(toggle.Object().IsActive()) << "it comes at avatar level 3";
    Save().GetAvatarSaveData().SetAvatarLevel(3);
    // Turning the toggle on pauses the fight and opens a popup; any answer lets the fight go on.
    // The question and the message without charges are both found as a TextMessagePopup.
    const auto answer = [&](const char* button) {
        toggle.SetOn(true);
        Step(0.5f);
        EXPECT_TRUE(Fight().BattlePaused());
        const auto& popup = Engine::Scenes::FindComponent<UI::TextMessagePopup>()->Object();
        popup.Part<Engine::Button>(button).Tap();
        Step(0.5f);
        EXPECT_FALSE(Fight().BattlePaused());
    };
    ASSERT_EQ(charges(), 3);
    answer("No");
    EXPECT_FALSE(toggle.IsOn());
    EXPECT_EQ(charges(), 3);
    // Three charges last for three fights. Within one fight the toggle can be turned off and on
    // again without a further charge, but a restart turns it off, and the next use is asked about
    // and paid anew.
    for (const std::int32_t left : {2, 1, 0}) {
        answer("Yes");
        EXPECT_TRUE(Fight().AutoplayController().AutoplayEnabled());
        toggle.SetOn(false);
        EXPECT_FALSE(Fight().AutoplayController().AutoplayEnabled());
        toggle.SetOn(true);
        EXPECT_TRUE(Fight().AutoplayController().AutoplayEnabled());
        EXPECT_EQ(charges(), left);
        Fight().BattleOverlay().PausePanel().RestartClicked();
        Step(0.1f);
        ChooseDeck();
        EXPECT_FALSE(toggle.IsOn());
    }
    EXPECT_TRUE(toggle.Object().IsActive());
    // With no charge left there is only a message to confirm, and the toggle goes back to off.
    answer("Ok");
    EXPECT_FALSE(toggle.IsOn());
}

TEST_F(BattleGameStateTest, WaitsWhileAnotherScreenIsOpenedOverIt) {
    // A plain state takes this id, so the test is about the change of states and not about the
    // screen with the cards.
    Manager().AddState(std::make_unique<GameState>(GameStateId::Cards));
    StartBattle();
    Fight().WaveController().CallWaveButtonClicked();
    Step(2);
    const float time = Fight().BattleTimer().BattleTime();
    Manager().GoTo(GameStateId::Cards);
    Step(2);
    // The times must be exactly equal: not even one frame may pass in the battle beneath.
    EXPECT_EQ(Fight().BattleTimer().BattleTime(), time);
    Manager().Back();
    Step(1);
    EXPECT_GT(Fight().BattleTimer().BattleTime(), time);
    EXPECT_TRUE(Fight().BattleStarted());
}

TEST_F(BattleGameStateTest, ReturnsFromABattleThatCannotBegin) {
    const Engine::CapturedLog log;
    // Goes to the battle without any data, so there is no level to load.
    Manager().GoTo(GameStateId::Battle);
    WaitFor(GameStateId::WorldMap);
    // Here there is data, but its location names a level that doesn't exist. Both attempts have to
    // end on the map.
    auto data = std::make_shared<BattleGameStateData>();
    data->battleLocation = std::make_shared<TestBattleLocation>("level/missing");
    Manager().GoTo(GameStateId::Battle, data);
    WaitFor(GameStateId::WorldMap);
}

}  // namespace
}  // namespace Qarn
