#pragma once

#include <memory>
#include <string_view>

#include "engine/animation/AnimationState.h"
#include "engine/base/Rect.h"
#include "engine/draw/gpu/Material.h"
#include "engine/scene/Component.h"

namespace Qarn {

// What an Animatable shows, in one of the ways that there are. The component that draws it belongs to the scene.
class AnimatedFigure {
public:
    virtual ~AnimatedFigure() = default;

    // None once it has been destroyed; nothing else may be called then.
    virtual Engine::Component* Renderer() const = 0;
    virtual const Engine::ScmlEntity& Entity() const = 0;
    virtual Engine::AnimationState& State() const = 0;

    virtual float Speed() const = 0;
    virtual void SetSpeed(float speed) = 0;
    virtual void SetPaused(bool isPaused) = 0;
    // Skeletons ignore this: a disabled one would vanish.
    virtual void SetEnabled(bool /*isEnabled*/) {}
    // Shows at once what has just been changed. Skeletons always do.
    virtual void Update() {}

    virtual void ApplyCharacterMap(std::string_view name) = 0;
    virtual void SetToSilhouette() = 0;
    virtual void SetAlpha(float alpha) = 0;
    virtual void SetMaterial(const std::shared_ptr<Engine::Material>& material) = 0;
    virtual Engine::Rect Bounds() const = 0;

    virtual void SetFlipX(bool isFacingRight) = 0;
    virtual float ScaleX() const = 0;
};

}  // namespace Qarn
