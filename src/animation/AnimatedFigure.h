#pragma once

#include <memory>
#include <string_view>

#include "engine/animation/AnimationState.h"
#include "engine/base/Rect.h"
#include "engine/draw/gpu/Material.h"
#include "engine/scene/Component.h"

namespace Qarn {

// Interface of the figures that an Animatable can show. It controls a component in the scene that draws the figure.
class AnimatedFigure {
public:
    virtual ~AnimatedFigure() = default;

    // Returns null if the component has been destroyed. The other functions must not be called then.
    virtual Engine::Component* Renderer() const = 0;
    virtual const Engine::ScmlEntity& Entity() const = 0;
    virtual Engine::AnimationState& State() const = 0;

    virtual float Speed() const = 0;
    virtual void SetSpeed(float speed) = 0;
    virtual void SetPaused(bool isPaused) = 0;
    // Skeletons ignore this, because a disabled one would be invisible.
    virtual void SetEnabled(bool /*isEnabled*/) {}
    // Applies changes at once. Skeletons always do.
    virtual void Update() {}

    virtual void ApplyCharacterMap(std::string_view name) = 0;
    virtual void SetToSilhouette() = 0;
    // Only skeletons can flash.
    virtual void Flash() {}
    virtual void SetAlpha(float alpha) = 0;
    virtual void SetMaterial(const std::shared_ptr<Engine::Material>& material) = 0;
    virtual Engine::Rect Bounds() const = 0;

    virtual void SetFlipX(bool isFacingRight) = 0;
    virtual float ScaleX() const = 0;
};

}  // namespace Qarn
