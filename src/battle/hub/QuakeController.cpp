/*
 * Shakes the level's scene object and puts it back at the end. Shake sets the time and strength,
 * replacing those of a running quake, and UpdateTick then moves the level by random offsets that
 * shrink with the time left. MoveLevel sets position and scale outright, so offsets don't add up.
 */
#include "battle/hub/QuakeController.h"

#include "battle/hub/FightController.h"
#include "combat/BattleNumbers.h"
#include "engine/base/Chance.h"
#include "engine/scene/SceneObject.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/LevelLocationHolder.h"

namespace Qarn {

void QuakeController::Shake(float duration, float amplitude) {
    timeLeft_ = duration;
    amplitude_ = amplitude;
}

void QuakeController::UpdateTick(float dt) {
    if (timeLeft_ <= 0) return;
    timeLeft_ -= dt;
    if (timeLeft_ <= 0) {
        // No offset and a zoom of 1 restore the resting place.
        MoveLevel(0, 0, 1);
        return;
    }
    const float offset = amplitude_ * timeLeft_;
    const float height = fight_.LevelController().battlefield.y;
    // The zoom adds twice the offset to the height: 5 on a height of 100 gives 1.1.
    MoveLevel(offset * Engine::Chance::Float(), offset * Engine::Chance::Float(), (2 * offset + height) / height);
}

void QuakeController::MoveLevel(float offsetX, float offsetY, float zoom) {
    Engine::SceneObject& level = fight_.LevelLocationHolder().Object();
    level.SetLocalPosition(Engine::Vec3(Constants::UnscaledBattlefieldOffset - Engine::Vec2(offsetX, offsetY), 0));
    level.SetLocalScale(Engine::Vec3(fight_.Level().Scale() * zoom));
}

}  // namespace Qarn
