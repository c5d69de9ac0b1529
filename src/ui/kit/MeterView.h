#pragma once

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn::UI {

// Component of ui/Meter, which shows a ratio with a needle: how strong the player is for a level, for example.
class MeterView final : public Engine::Component {
public:
    static constexpr float MAX_ROTATION = 45;  // in degrees, to either side

    // Turns the needle at once, or within some seconds.
    void Draw(float numerator, float denominator, float motionDuration = 0);
    // The needle's rotation: to the left for a ratio of 0, upright for a half, and to the right from 1 on.
    static float GetRotationZ(float numerator, float denominator);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SceneObject> needle_;
    Engine::Tween turning_;
};

}  // namespace Qarn::UI
