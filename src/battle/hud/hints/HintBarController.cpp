/*
 * Keeps the icons of hints that wait to be read. A tap takes the icon out of the bar, pauses the
 * battle and opens the panel, and closing the panel lets the battle go on.
 */
#include "battle/hud/hints/HintBarController.h"

#include "audio/AudioManager.h"
#include "battle/hub/FightController.h"
#include "battle/hud/hints/HintPanelPopup.h"
#include "engine/templates/FieldReader.h"
#include "shell/Game.h"

namespace Qarn {

ENGINE_COMPONENT(HintBarController);

void HintBarController::ShowHint(const Hint& hint) {
    GameBarHint& icon = Engine::Instantiate(gameBarHintPrefab_, topRightBarParent_.Get());
    icon.Init(hint);
    icon.Clicked.Add(this, &HintBarController::DisplayHintMenu);
    gameBarHints_.push_back(&icon);
    Audio().PlaySfx(SFX::NOTIFICATION_BATTLE);
}

void HintBarController::DisplayHintMenu(GameBarHint& icon) {
    FightController& fight = *FightController::Instance();
    // The icon stays in the bar if the tap is ignored, so it can be tapped again after the pause.
    // This also blocks the other icons while a panel is open.
    if (fight.BattlePaused() || fight.BattleEnded()) return;
    Audio().PlaySfx(SFX::BUTTON1);
    // Unsubscribes at once, so a second tap during the fade opens nothing. The hint can still be
    // read from the icon below, because it is destroyed only after its animation.
    RemoveGameBarHint(icon);
    fight.PauseBattle();
    HintPanelPopup& panel = OpenHintPanelPopUp(icon.Hint());
    panel.SetOnClosed({this, &HintBarController::HintMenuClosed});
}

void HintBarController::RemoveGameBarHint(GameBarHint& icon) {
    std::erase_if(gameBarHints_, [&](const auto& other) { return other.Get() == &icon; });
    icon.Clicked.Remove(this, &HintBarController::DisplayHintMenu);
    icon.ScaleFadeOutRemove();
}

void HintBarController::HintMenuClosed() { FightController::Instance()->UnpauseBattle(); }

void HintBarController::ResetBattle() {
    // Destroys the icons directly, without the animation.
    for (const auto& icon : gameBarHints_) Engine::Destroy(icon->Object());
    gameBarHints_.clear();
}

void HintBarController::Fields(Engine::FieldReader& f) {
    f("gameBarHintPrefab", gameBarHintPrefab_)("topRightBarParent", topRightBarParent_);
}

}  // namespace Qarn
