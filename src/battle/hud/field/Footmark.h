#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// Component of a footprint on the way of the next wave. It has the sprite as a sibling.
class Footmark final : public Engine::Component {
public:
    static constexpr float FADE_IN_ANIMATION_DURATION = 0.125f, FADE_OUT_ANIMATION_DURATION = 2;

    // Footprints point to the right if the angle is 0. A left foot is the mirrored right one.
    void Init(const Engine::Vec2& position, float angle, bool isLeft);
    Engine::Tween FadeInAnimation(const Engine::Color& color, float delay);
    Engine::Tween FadeAnimation();
    void KillTweenObjects() { fade_.Kill(); }

private:
    Engine::Tween fade_;
};

}  // namespace Qarn
