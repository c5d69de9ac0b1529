/*
 * Turns the first dispatch of an unknown kind of unit into a button, and a tap on that button into
 * a popup during which the battle is paused. Each dispatched unit is checked against the bestiary
 * of the save or, without a save, against the one in this component. A new kind is recorded at
 * once, so later units of that kind add nothing. The buttons stay in a list until they are tapped,
 * or until the start, end or restart of the battle clears them all.
 */
#include "battle/hud/bestiary/EnemyIndicatorController.h"

#include "audio/AudioManager.h"
#include "battle/hub/FightController.h"
#include "battle/hud/bestiary/QuickBestiaryPopup.h"
#include "battle/scripting/CutSceneController.h"
#include "battle/units/UnitsController.h"
#include "combat/BattleEvents.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

ENGINE_COMPONENT(EnemyIndicatorController);

void EnemyIndicatorController::OnStart() {
    FightController& fight = *FightController::Instance();
    fight.UnitsController().UnitDispatched.Add(this, &EnemyIndicatorController::HandleUnitDispatched);
    fight.FightStarted.Add(this, &EnemyIndicatorController::RemoveIndicators);
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(BattleEndEvent::Name, {this, &EnemyIndicatorController::RemoveIndicators});
    evtSlot_.SubscribeOn(BattleRestartEvent::Name, {this, &EnemyIndicatorController::RemoveIndicators});
}

void EnemyIndicatorController::HandleUnitDispatched(const UnitType& type) {
    const FightController& fight = *FightController::Instance();
    const LevelData& level = fight.Level();
    if (level.CutScene() || type.bestiaryIgnore) return;
    // Several types can share one entry. If type B refers to A, both use the key of A, and meeting
    // either makes both known.
    const std::string& key = type.bestiaryReferUnitTypeKey.empty() ? type.name : type.bestiaryReferUnitTypeKey;
    PlayerSaveData* save = GameManager::PlayerSave();
    BestiaryProgress& bestiary = save ? save->GetBestiaryProgress() : knownEnemies_;
    if (bestiary.IsEnemyKnown(key)) return;
    // Recorded before the level is asked whether to show new units. A kind first met in a level
    // that doesn't show them is known from then on, and gets no button later.
    bestiary.AddKnownEnemy(key);
    const UnitType* shown = level.ShowNewUnitInfo() ? UnitType::GetBestiaryUnitType(key) : nullptr;
    if (shown) ShowEnemy(*shown);
    if (!fight.CutSceneController().IsPlayingCutscene()) Audio().PlaySfx(SFX::NOTIFICATION_BATTLE);
}

void EnemyIndicatorController::ShowEnemy(const UnitType& type) {
    NewEnemyIndicator& indicator = Instantiate(newEnemyIndicatorPrefab_, barParent_.Get());
    indicator.Init(type);
    indicator.Clicked.Add(this, &EnemyIndicatorController::DisplayQuickBestiary);
    enemyGameBars_.push_back(&indicator);
}

void EnemyIndicatorController::DisplayQuickBestiary(NewEnemyIndicator& indicator) {
    FightController& fight = *FightController::Instance();
    // If the battle is already paused, closing this popup would unpause it for whoever paused it.
    // The tap is ignored instead, and the button stays for another try.
    if (fight.BattlePaused() || fight.BattleEnded()) return;
    fight.PauseBattle();
    QuickBestiaryPopup& popup = OpenQuickBestiaryPopUp(indicator.Type(), fight.Level().PowerLevel());
    popup.SetOnClosed({this, [] { FightController::Instance()->UnpauseBattle(); }});
    // Has to leave the list along with its object, or RemoveIndicators would later use a pointer
    // to a destroyed button.
    std::erase(enemyGameBars_, &indicator);
    Destroy(indicator.Object());
}

void EnemyIndicatorController::RemoveIndicators() {
    for (NewEnemyIndicator* indicator : enemyGameBars_) Destroy(indicator->Object());
    enemyGameBars_.clear();
}

void EnemyIndicatorController::Fields(Engine::FieldReader& f) {
    f("newEnemyIndicatorPrefab", newEnemyIndicatorPrefab_)("barParent", barParent_);
}

}  // namespace Qarn
