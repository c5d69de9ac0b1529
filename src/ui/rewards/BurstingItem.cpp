#include "ui/rewards/BurstingItem.h"

#include "engine/base/Chance.h"
#include "engine/scene/SceneObject.h"

namespace Qarn {

ENGINE_COMPONENT(BurstingItem);

namespace {

constexpr float UnitsPerMetre = 200;

}  // namespace

void BurstingItem::Boom() {
    velocity_ = Engine::Vec2(Engine::Chance::Range(-2.0f, 2.0f), Engine::Chance::Range(4.0f, 8.0f)) * UnitsPerMetre;
    isFlying_ = true;
}

void BurstingItem::OnUpdate(float dt) {
    if (!isFlying_) return;
    velocity_.y -= 9.81f * UnitsPerMetre * dt;
    Object().SetLocalPosition(Object().LocalPosition() + Engine::Vec3(velocity_ * dt, 0));
}

}  // namespace Qarn
