/*
 * Lets the player buy auto-play for one battle and passes time on to its logic. The first tap
 * pauses the fight and opens a popup. A yes takes the charge and sets both flags, after which the
 * toggle only flips autoplayEnabled_ until ResetBattle. Both popups end in HandlePopupClosed,
 * which sets the toggle back if nothing was enabled and resumes the fight.
 */
#include "battle/autoplay/AutoplayController.h"

#include "battle/hub/FightController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/scripting/CutSceneController.h"
#include "combat/BattleNumbers.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {

static constexpr MaterialId Charge = MaterialId::ITEM_AUTOMATON_CHARGE_1;
static constexpr std::int32_t Cost = Constants::Autoplay::AUTOMATON_CHARGE_COST;

void AutoplayController::UpdateTick(float dt) {
    if (autoplayEnabled_ && !fight_.CutSceneController().IsPlayingCutscene()) logic_.UpdateTick(dt);
}

void AutoplayController::ResetBattle() {
    logic_.ResetBattle();
    autoplayCharged_ = autoplayEnabled_ = false;
}

// Without a save there is nothing to pay from, so the answer is yes.
bool AutoplayController::HasCharge() {
    const PlayerSaveData* save = GameManager::PlayerSave();
    return !save || save->IsEnoughMaterial(Charge, Cost);
}

void AutoplayController::ChargeAndEnableAutoplay() {
    if (PlayerSaveData* save = GameManager::PlayerSave()) save->SubtractMaterial(Charge, Cost);
    autoplayCharged_ = autoplayEnabled_ = true;
}

void AutoplayController::SetAutoplayOn() {
    if (autoplayCharged_ || !GameManager::PlayerSave()) {
        autoplayEnabled_ = true;
    } else if (fight_.BattlePaused() || fight_.ShouldEndBattle()) {
        // No popup here: closing it could resume a fight that was paused for another reason.
        fight_.BattleOverlay().SetAutomatonOff();
    } else {
        DisplayAutoplayPopup();
    }
}

void AutoplayController::DisplayAutoplayPopup() {
    fight_.PauseBattle();
    const Engine::Delegate<void()> closed(this, &AutoplayController::HandlePopupClosed);
    if (!HasCharge()) {
        const UI::TextMessageConfig message{{"UI_GAMEBAR_AUTOMATON_UNAVAILABLE_TITLE"},
                                            {"UI_GAMEBAR_AUTOMATON_UNAVAILABLE_TEXT"}};
        UI::OpenAutoplayUnavailablePopup(message).SetCloseFinished(closed);
        return;
    }
    UI::YesNoPopupConfig question{{{"UI_GAMEBAR_ENABLE_AUTOMATON_TITLE"}, {"UI_GAMEBAR_ENABLE_AUTOMATON_TEXT"}}};
    // The flags must be set before Close, because HandlePopupClosed reads autoplayEnabled_ to
    // decide whether the toggle stays on. CanBattleStart is asked only at the yes, so no charge is
    // taken if it fails by then.
    question.onYesAction = {this, [this](UI::YesNoPopup& popup) {
                                if (fight_.CanBattleStart()) ChargeAndEnableAutoplay();
                                popup.Close();
                            }};
    question.onNoAction = [](UI::YesNoPopup& popup) { popup.Close(); };
    question.item = RewardItem{.type = RewardItemType::MATERIAL, .count = Cost, .id = Charge};
    UI::OpenYesNoPopup(question).SetCloseFinished(closed);
}

void AutoplayController::HandlePopupClosed() {
    if (!autoplayEnabled_) fight_.BattleOverlay().SetAutomatonOff();
    // The fight may have ended while the popup was open, and then it stays paused.
    if (fight_.BattleInitialized() && !fight_.BattleEnded()) fight_.UnpauseBattle();
}

}  // namespace Qarn
