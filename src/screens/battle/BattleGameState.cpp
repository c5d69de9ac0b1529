/*
 * Runs a battle from the choice of cards to the result and keeps it alive while other screens lie
 * over it. Enter calls Begin for a new battle and otherwise resumes what Exit paused; whether
 * states_ is set tells the two apart. From Begin on, events drive the flow: the state manager asks
 * for the deck, the deck hands over the cards for the fight, and the end of the fight brings up
 * the result, from which the player restarts or leaves. Unloading the scene drops the battle, and
 * then ObtainData accepts new data again.
 */
#include "screens/battle/BattleGameState.h"

#include "battle/deck/BattleCardsController.h"
#include "battle/hub/FightController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/hud/BattlePausePanel.h"
#include "battle/states/BattlePictures.h"
#include "battle/states/DefeatAdvice.h"
#include "combat/BattleEvents.h"
#include "combat/units/BestiaryGameStateData.h"
#include "engine/services/CrashReports.h"
#include "engine/templates/Template.h"
#include "engine/tween/Tween.h"
#include "levels/locations/BattleLocation.h"
#include "network/PingManager.h"
#include "quests/QuestManager.h"
#include "screens/battle/BattleDeckController.h"
#include "screens/battle/BattleResultOverlay.h"
#include "screens/battle/StartBattle.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"

namespace Qarn {

void BattleGameState::ObtainData(const std::shared_ptr<IGameStateData>& data) {
    // Data of another type gives null here, which Begin answers by going back.
    if (!states_) data_ = std::dynamic_pointer_cast<BattleGameStateData>(data);  // a battle that has begun goes on
}

Engine::Promise<> BattleGameState::LoadAssetsAsync() {
    return data_ ? LoadBattlePictures(*data_) : Engine::Promise<>::Resolved();
}

void BattleGameState::Enter() {
    GameManager::Instance()->PingManager()->StopAutoPinging();
    GameManager::Instance()->QuestManager()->RunUpdateLoop(false);
    // Begin sets states_ and unloading resets it, so a set pointer means that the player returns
    // from a screen opened over the battle.
    if (!states_) return Begin();
    FightController& fight = *FightController::Instance();
    // A battle that the player had paused before leaving for another screen stays paused.
    if (wasRunning_) fight.UnpauseBattle();
    if (!fight.BattleEnded()) fight.BattleMusic();
    if (result_) {
        result_->Object().SetActive(true);
        // Brings the top panel back and checks the buttons again, since cards or energy may have
        // changed on the other screen.
        result_->Refresh();
    }
    if (deck_) deck_->ShowMenu();
}

void BattleGameState::Begin() {
    // Goes back before anything is created, so that Exit finds no states_ and leaves the fight
    // alone.
    if (!data_ || !data_->battleLocation->IsOpen()) return GameManager::Instance()->Back();
    SetCrashReportValues(true);
    FightController& fight = *FightController::Instance();
    states_ = std::make_unique<BattleStateManager>(fight, *data_);
    record_ = std::make_unique<BattleRecord>(fight);
    // The handlers are attached before GoTo at the end starts the battle, or a state change could
    // come before anyone listens.
    states_->DeckEntered.Add(this, &BattleGameState::ShowDeck);
    BattlePausePanel& pausePanel = fight.BattleOverlay().PausePanel();
    pausePanel.SetRestartCost(data_->battleLocation->EnergyCost());
    pausePanel.SetHasSecondTry(data_->battleLocation->StarType() != StarType::ClanQuests);
    pausePanel.RestartClicked.Add(this, &BattleGameState::Restart);
    pausePanel.ExitClicked.Add(this, [this] {
        // The record is told first, because Leave ends the battle that it describes.
        record_->Abandon();
        Leave();
    });
    pausePanel.BestiaryClicked.Add(this, [&fight] {
        GameManager::Instance()->ChangeGameState(GameStateId::Bestiary,
                                                 std::make_shared<BestiaryGameStateData>(fight.Level().PowerLevel()));
    });
    fight.BeginCheck = {this, &BattleGameState::CheckBegin};
    fight.CutSceneLevelEnded.Add(this, &BattleGameState::Leave);
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(BattleEndEvent::Name, {this, &BattleGameState::ShowResult});
    evtSlot_.SubscribeOn(BattleExitEvent::Name, {this, [](const auto&) { GameManager::Instance()->Back(); }});
    states_->GoTo(BattleStateId::LoadLevel);
}

void BattleGameState::SetCrashReportValues(bool isHere) const {
    for (const auto& [key, value] : data_->battleLocation->CrashReportValues()) {
        // Leaving overwrites the same keys with "null", so that a crash on a later screen isn't
        // reported with the values of this battle.
        Engine::CrashReports::Instance().SetValue(key, isHere ? value : "null");
    }
}

void BattleGameState::ShowDeck() {
    deck_ = &Instantiate(Engine::TemplateOf<BattleDeckController>(Engine::Template::Require("screens/Battle/Deck")));
    deck_->Init(FightController::Instance()->Level(), data_->battleLocation);
    deck_->ToBattleClicked.Add(this, [this](const std::vector<Card>& cards) {
        Destroy(deck_->Object());
        LoadCardPictures(cards);
        data_->avatar = PlayersAvatar();  // who may have put something on since the battle was opened
        states_->StartFight(cards, data_->avatar);
    });
    deck_->LeaveClicked.Add(this, &BattleGameState::Leave);
    deck_->ShowMenu();
}

void BattleGameState::ShowResult() {
    states_->GoTo(BattleStateId::BattleResult);
    // Frozen before the result is kept. The overlay thaws them in CountUp.
    PanelsManager::Instance()->TopPanel().FreezeResourceBars();  // they count up when the player sees the rewards
    const BattleResult result = record_->KeepResult();
    result_ = &Instantiate(Engine::TemplateOf<BattleResultOverlay>(Engine::Template::Require("screens/Battle/Result")));
    std::vector<const UnitType*> heroes;
    // The avatar comes first because the overlay gives out its places in this order.
    if (data_->avatar) heroes.push_back(data_->avatar.get());
    for (const BattleCard& card : FightController::Instance()->BattleCardsController().BattleCards()) {
        if (const UnitType* hero = card.GetCard().GetUnitType()) heroes.push_back(hero);
    }
    result_->Show(result, data_->battleLocation->EnergyCost(), heroes);
    if (result.IsDefeat()) {
        const FightController& fight = *FightController::Instance();
        result_->ShowWinner(FindWinners(fight));
        // Unloading the scene doesn't clear toldAdvice_, so the search also knows the advice from
        // earlier battles.
        if (const Hint* advice = FindDefeatAdvice(fight, toldAdvice_)) result_->ShowAdvice(*advice);
    }
    result_->AgainClicked.Add(this, &BattleGameState::Restart);
    result_->LeaveClicked.Add(this, [this] {
        // Once Restart has moved on to BattleRestart, a late tap on this button must not exit the
        // battle that is being set up again.
        if (states_->GetCurrentState() == BattleStateId::BattleResult) Leave();
    });
}

// An event may end while the player builds the first towers. Then the map says so.
bool BattleGameState::CheckBegin() {
    if (data_->battleLocation->IsOpen()) return true;
    // The automaton also calls the first wave, in the middle of a step.
    Engine::Tween::Call(0, FightController::Instance(), [this] { Leave(); });
    return false;
}

// A battle that was begun in time counts, and can't be begun again once its event is over.
static bool CheckEvent(const BattleLocation& location) {
    if (location.IsOpen()) return true;
    // Relies on a location that isn't open having a countdown, as the optional is read without a
    // test.
    const MapCountdown countdown = *location.Countdown();
    UI::OpenTextMessagePopup(UI::TextMessageConfig{{countdown.overTitle.name}, {countdown.overText.name}});
    return false;
}

// A double tap can ask for it twice.
void BattleGameState::Restart() {
    const BattleStateId phase = states_->GetCurrentState();
    if (phase != BattleStateId::Fight && phase != BattleStateId::BattleResult) return;
    FightController& fight = *FightController::Instance();
    const BattleLocation& location = *data_->battleLocation;
    // False while the first towers are built and on the result screen. If the event is over by
    // then, the player is taken out. In a running fight, CheckEvent below just shows its message,
    // the restart is refused and the fight can be finished.
    const bool isFighting = phase == BattleStateId::Fight && fight.BattleStarted();
    if (!isFighting && !location.IsOpen()) return Leave();  // the map says that the event is over
    BattlePausePanel& pausePanel = fight.BattleOverlay().PausePanel();
    // Restart itself is passed along, so a call that comes later goes through every check from the
    // top.
    if (!CheckEvent(location) || !BattleRecord::CheckEnergy(location, {this, &BattleGameState::Restart})) {
        // The pause panel is closing, but the battle has to wait until the player has answered.
        if (!result_) pausePanel.Open();
        return;
    }
    // A battle that has reached the result was already recorded by KeepResult in ShowResult.
    if (phase == BattleStateId::Fight) record_->BreakOff();
    PanelsManager::Instance()->ReturnTopPanel();  // from the result
    result_ ? Destroy(result_->Object()) : pausePanel.Close();
    states_->GoTo(BattleStateId::BattleRestart);
}

// Two fingers can ask for it at once.
void BattleGameState::Leave() {
    if (states_->GetCurrentState() == BattleStateId::Startup) return;
    // Hiding the deck also saves it, so the player's choice is kept even without a fight.
    if (deck_) deck_->HideMenu();
    states_->ExitBattle();
}

void BattleGameState::Exit() {
    // Comes before the test of states_, because Enter stops both before its own test. A battle
    // that never began must switch them on again too.
    GameManager::Instance()->PingManager()->StartAutoPinging();
    GameManager::Instance()->QuestManager()->RunUpdateLoop(true);
    if (!states_) return;
    // The player looks at the avatar or at the cards.
    if (deck_ && deck_->Object().IsActive()) deck_->HideMenu();
    if (result_) result_->Object().SetActive(false);
    FightController& fight = *FightController::Instance();
    // Has to be read before PauseBattle, after which the battle would count as not running and
    // Enter would leave it paused.
    wasRunning_ = fight.BattleInitialized() && !fight.BattlePaused();
    if (wasRunning_) fight.PauseBattle();
}

void BattleGameState::ProcessUnloadedStateScene(Engine::Scene&) {
    // The order matters: first no more events can reach handlers that use the members below, then
    // the crash values are cleared while data_ still names their keys, and the record goes before
    // the states.
    evtSlot_.Dispose();
    if (data_) SetCrashReportValues(false);
    record_.reset();
    states_.reset();
    data_.reset();
}

}  // namespace Qarn
