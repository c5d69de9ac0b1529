/*
 * Keeps at most one active pointer on the field. Each new pointer first hides the last one, and
 * the overloads for units and towers go through the plain one before they add their figure. A
 * pointer that fades out is no longer the active one, and the end of its tween destroys it.
 */
#include "battle/hud/field/BattlePointersController.h"

#include "battle/BattlePrefabContainer.h"
#include "battle/hub/FightController.h"
#include "battle/hud/field/BattlePointer.h"
#include "engine/scene/SceneObject.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/scene/LevelLocationHolder.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

using Engine::Vec2;

BattlePointer& BattlePointersController::CreatePointer(const Vec2& levelPoint, bool animateHide) {
    HidePointer(animateHide);
    activePointer_ =
        &Instantiate(fight_.BattlePrefabContainer().PointerPrefab(), &fight_.LevelLocationHolder().PointersParent());
    activePointer_->SetPosition(levelPoint);
    return *activePointer_;
}

BattlePointer& BattlePointersController::CreatePointer(const UnitType& type, const Vec2& levelPoint, bool animateHide) {
    BattlePointer& pointer = CreatePointer(levelPoint, animateHide);
    pointer.ShowUnit(type);
    return pointer;
}

BattlePointer& BattlePointersController::CreatePointer(const TowerType& type, const Vec2& levelPoint,
                                                       bool animateHide) {
    BattlePointer& pointer = CreatePointer(levelPoint, animateHide);
    pointer.ShowTower(type);
    return pointer;
}

void BattlePointersController::HidePointer(bool animated) {
    if (!activePointer_) return;
    BattlePointer& pointer = *activePointer_;
    // Let go of before the removal starts, so that ActivePointer is null at once and a second call
    // can't begin another removal of the same pointer.
    activePointer_ = nullptr;
    if (!animated) return Destroy(pointer.Object());
    pointer.GetRemovalSequence().AppendCallback(TweenHelper::DestroyCallback(pointer.Object())).SetRealTime();
}

void BattlePointersController::ResetBattle() {
    activePointer_ = nullptr;
    // Clears the whole parent, because pointers that are still fading out hang there too, although
    // activePointer_ no longer knows them.
    Brimwick::Extensions::DestroyChildrenImmediate(fight_.LevelLocationHolder().PointersParent());
}

}  // namespace Qarn
