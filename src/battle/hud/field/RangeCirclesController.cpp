/*
 * Lends pooled circles to two independent slots, one for the selection and one for an upgrade. The
 * selection's circle fades out before it goes back to the pool, while the upgrade's goes back at
 * once.
 */
#include "battle/hud/field/RangeCirclesController.h"

#include <limits>
#include <utility>

#include "battle/BattlePrefabContainer.h"
#include "battle/hub/FightController.h"
#include "battle/hud/field/RangeCircle.h"
#include "levels/scene/LevelLocationHolder.h"

namespace Qarn {

using Engine::Color, Engine::SceneObject, Engine::Vec2;

RangeCircle& RangeCirclesController::TakeCircle() {
    // The pool is made with the first circle, so prefab and parent are not asked for before that.
    if (!circles_) {
        circles_.emplace(fight_.BattlePrefabContainer().RangeCirclePrefab(),
                         fight_.LevelLocationHolder().RangeCirclesParent());
        circles_->Init(2, std::numeric_limits<int>::max(), false);
    }
    return circles_->Get()->Require<RangeCircle>();
}

void RangeCirclesController::ShowRange(float rangeMin, float rangeMax, const Vec2& levelPosition, const Color& color) {
    HideOldRangeCircle();
    currentRangeCircle_ = &TakeCircle();
    currentRangeCircle_->Init(rangeMin, rangeMax, levelPosition, color);
}

void RangeCirclesController::ShowHeroRange(float rangeMin, float rangeMax, SceneObject& hero, const Color& color) {
    ShowRange(rangeMin, rangeMax, hero.LocalPosition(), color);
    // Has to come after ShowRange, because Init clears the followed object.
    currentRangeCircle_->Follow(hero);
}

void RangeCirclesController::HideOldRangeCircle() {
    if (!currentRangeCircle_) return;
    // The slot is emptied before the fade ends, so a new circle can appear while the old one still
    // vanishes.
    RangeCircle& circle = *std::exchange(currentRangeCircle_, nullptr);
    circle.FadeOut().SetTarget(*this).OnComplete([this, &circle] { circles_->Return(&circle.Object()); });
}

// Call this only while HasActiveCircle() is true.
void RangeCirclesController::SetCurrentRangeCirclePosition(const Vec2& levelPoint) {
    currentRangeCircle_->Object().SetLocalPosition({levelPoint, 0});
}

void RangeCirclesController::ShowTowerUpgradeRange(float fromRange, float toRange, const Vec2& levelPosition) {
    // The circle is kept if another upgrade is shown, and only its mesh is built again. The old
    // range is the inner radius, so just the gain is drawn: from 200 to 240 gives a ring 40 wide.
    if (!upgradeRangeCircle_) upgradeRangeCircle_ = &TakeCircle();
    upgradeRangeCircle_->Init(fromRange, toRange, levelPosition, towerUpgradeRangeCircleColor);
}

void RangeCirclesController::HideOldUpgradeRangeCircle() {
    if (upgradeRangeCircle_) circles_->Return(&std::exchange(upgradeRangeCircle_, nullptr)->Object());
}

void RangeCirclesController::CloseContext() {
    HideOldRangeCircle();
    HideOldUpgradeRangeCircle();
}

void RangeCirclesController::ResetBattle() {
    // Comes first, so that no fade can finish later and return a circle to a pool that was already
    // reset.
    Engine::Tween::KillAll(*this);
    currentRangeCircle_ = upgradeRangeCircle_ = nullptr;
    if (circles_) circles_->Reset();
}

}  // namespace Qarn
