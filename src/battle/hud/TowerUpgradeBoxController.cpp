/*
 * Keeps at most one current upgrade box, for the tower in tower_, and announces its opening and
 * closing through the global notifier. Showing a box closes the one before, creates and fills the
 * new one, places it, and then draws the tower's range. Each tick updates the box and places it
 * again. fight_ and tower_ are used only while towerUpgradeBox_ is set.
 */
#include "battle/hud/TowerUpgradeBoxController.h"

#include <utility>

#include "battle/hub/FightController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/hud/TowerUpgradeBox.h"
#include "battle/hud/field/RangeCirclesController.h"
#include "battle/towers/TowerModel.h"
#include "combat/BattleEvents.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/EngineExtensions.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using Engine::Vec2;

ENGINE_COMPONENT(TowerUpgradeBoxController);

void TowerUpgradeBoxController::ShowTowerUpgradeBox(FightController& fight, TowerModel& tower) {
    // Comes before fight_ is replaced, since closing uses the fight of the old box.
    CloseTowerUpgradeBox(true);
    fight_ = &fight;
    tower_ = &tower;
    towerUpgradeBox_ = &Instantiate(towerUpgradeBoxPrefab_, &Object());
    towerUpgradeBox_->Init(fight, tower);
    // Needs the buttons that Init has made, as a box without buttons isn't placed.
    PlaceBox();
    fight.RangeCirclesController().ShowRange(tower.MinRange(), tower.MaxRange(), tower.LevelPosition());
    GlobalNotifier::Instance().Trigger(TowerUpgradeOpenedEvent());
}

void TowerUpgradeBoxController::CloseTowerUpgradeBox(bool animated) {
    // The pointer is cleared first, so handlers of the closing event find no current box, and
    // closing again doesn't repeat the event.
    if (const auto box = std::exchange(towerUpgradeBox_, nullptr)) {
        box->Remove(animated);
        fight_->RangeCirclesController().CloseContext();
        GlobalNotifier::Instance().Trigger(TowerUpgradeClosedEvent());
    }
    // A box that is still fading out has to go, too: it would come back with the next battle, without its tower.
    if (!animated) Brimwick::Extensions::DestroyChildrenImmediate(Object());
}

void TowerUpgradeBoxController::UpdateTick() {
    if (!towerUpgradeBox_) return;
    towerUpgradeBox_->UpdateTick();
    // Keeps the box at its tower if the way from level to screen points changes.
    PlaceBox();
}

void TowerUpgradeBoxController::PlaceBox() const {
    constexpr Vec2 LowerLeft{-40, -24}, UpperRight{40, 90};  // of a tower, from the point where it stands
    const auto toParent = [this](const Vec2& levelPoint) {
        return Vec2(Object().ToLocal({fight_->BattleOverlay().LevelToUi(levelPoint), 0}));
    };
    const Vec2& position = tower_->LevelPosition();
    // Both rectangles are in this object's space, as it is the parent of the box. A tower at (100,
    // 200) covers (60, 176) to (140, 290) in the level before the conversion.
    towerUpgradeBox_->EnsureOnScreenPoint({toParent(position + LowerLeft), toParent(position + UpperRight)},
                                          Object().GetRectTransform().Rect());
}

void TowerUpgradeBoxController::Fields(Engine::FieldReader& f) { f("towerUpgradeBoxPrefab", towerUpgradeBoxPrefab_); }

}  // namespace Qarn
