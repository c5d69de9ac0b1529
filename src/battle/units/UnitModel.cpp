/*
 * Builds a unit from its type and setup, keeps its figure and shadow at its position, and lets go
 * of both at the end. The view can be gone while the unit lives on as an object, so code that
 * touches view_ or shadowNode_ later has to check for null.
 */
#include "battle/units/UnitModel.h"

#include <algorithm>

#include "battle/hub/FightController.h"
#include "battle/units/views/UnitView.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/SpriteNode.h"
#include "shell/utils/Geometrics.h"
#include "shell/utils/MathUtils.h"
#include "spells/FlareData.h"
#include "spells/effects/AliveEffect.h"

// How a unit enters the battle, and what holds for all that it does.
namespace Qarn {

using Engine::Vec2;
using Engine::Vec3;

UnitModel::UnitModel(FightController& fight, UnitView& view, const UnitType& type, const UnitSetup& setup)
    : fight_(fight),
      type_(&type),
      view_(&view),
      allegiance_(setup.allegiance),
      isHero_(setup.isHero),
      power_(UnitType::PowerOfLevel(setup.powerLevel) * static_cast<float>(setup.strengthPercentage) / 100),
      path_(setup.path),
      diverg_(setup.diverg),
      defendPosition_(MathUtils::RoundfVector(setup.defendPosition)) {
    view.Init(type);
    shadowNode_ = fight.SpawnShadowNode(type.shadowName);
    if (shadowNode_) fight.LevelController().AttachShadow(*shadowNode_);

    // Health values scale with power_, counts and timers don't. A level power of 2 at 50 percent
    // strength gives 1, so a health of 80 stays 80.
    maxHealth_ = type.health * power_;
    currentHealth_ = spawnHealth_ = type.spawnHealth * power_;
    fakeHealth_ = type.fakeHealth * power_;
    healThreshold_ = type.healThreshold * power_;
    healCount_ = type.healCount;
    shieldCount_ = type.shieldCount;
    specialReload = type.specialDelay;
    invisibleCharges_ = type.invisibleCharges;
    auraTimer_ = type.auraTimer;
    forwardBlinkCharges_ = type.forwardBlinkCharges;

    SetSpawnPosition(setup.position);
    FlipX(setup.flip);
    UpdateHpBar();
    view.InitShield(type, shieldCount_);
    SetupAliveEffect();
    InitSpecialActions();
    InitFlare();
    PerformInitAnimation(setup.playSpawnAnimation);
}

UnitModel::~UnitModel() = default;

// slide_ shifts only what is shown; ranges and sorting use the real position.
void UnitModel::SetLevelPosition(const Vec2& position) {
    levelPosition_ = position;
    if (shadowNode_) shadowNode_->SetPosition(position + slide_);
    if (!view_) return;
    UpdateEdgeOpacity();
    Engine::SceneObject& root = view_->Object();
    root.SetLocalPosition(Vec3(position + slide_, root.LocalPosition().z));
    view_->SetRenderersSortingOrder(Geometrics::CalcZ(fight_.Level().UnitZ(), position.y));
}

// Fake health fills the bar from below. With 50 fake and 100 maximum, a health of 60 shows 110 /
// 150, about 0.73, and a dead unit still shows 0.33.
float UnitModel::GetCurrentHealthPercentage() const {
    const float total = fakeHealth_ + maxHealth_;
    return std::clamp((currentHealth_ + fakeHealth_) / total, fakeHealth_ / total, 1.0f);
}

void UnitModel::HandBackView() {
    if (shadowNode_) fight_.LevelController().DestroyShadowNode(*shadowNode_);
    if (view_) Destroy(view_->Object());
    // Cleared so that later calls, such as SetLevelPosition, skip the destroyed objects.
    shadowNode_ = nullptr;
    view_ = nullptr;
    if (flareAlive_) flareAlive_->SetStop();
}

}  // namespace Qarn
