#pragma once

#include "engine/base/Color.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// Component of a circle or a ring on the ground that shows how far something reaches. It has the mesh as a sibling.
class RangeCircle final : public Engine::Component {
public:
    static constexpr int NUMBER_OF_SECTORS = 80;

    // Draws a ring, or a circle if `rangeMin` is 0. The area has the colour, and its edge is more opaque.
    void Init(float rangeMin, float rangeMax, const Engine::Vec2& levelPosition, const Engine::Color& color);
    Engine::Tween FadeOut();
    // Keeps the circle where the object is.
    void Follow(Engine::SceneObject& object) { followed_ = &object; }

    void OnLateUpdate(float dt) override;

private:
    void AddRing(float radius, float alpha, float brightness = 1);

    Engine::Ref<Engine::SceneObject> followed_;
    Engine::Tween fade_;
};

}  // namespace Qarn
