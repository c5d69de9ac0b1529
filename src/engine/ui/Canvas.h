#pragma once

#include "engine/draw/RendererGroup.h"

namespace Engine {

// The top of a part of the UI, around the origin. It covers the screen, which is always so many units high; the wider
// the screen, the wider it is.
class Canvas final : public TreeGroup {
public:
    static constexpr bool NeedsRect = true;
    static constexpr float Height = 1536;

    // The rectangle that every canvas has.
    static Rect Area();
};

// Makes what is on its object and below more or less transparent, and locks its controls if need be.
class CanvasGroup final : public TreeGroup {
public:
    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha) { alpha_ = alpha; }
    // Whether its buttons and other controls react. They still take touches.
    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable) { interactable_ = interactable; }
    // Whether it takes touches, or lets them all through to what is behind it.
    bool TakesTouches() const { return takesTouches_; }
    void SetTakesTouches(bool takes) { takesTouches_ = takes; }

    void Draw(Painter& painter) override;
    SceneObject* HitTest(const Vec2& point, LayerMask layers) override;
    void Fields(FieldReader& f) override;

private:
    float alpha_ = 1;
    bool interactable_ = true;
    bool takesTouches_ = true;
};

// Cuts off whatever is on its object and below, outside of its rectangle.
class RectMask final : public TreeGroup {
public:
    static constexpr bool NeedsRect = true;

    void Draw(Painter& painter) override;
    SceneObject* HitTest(const Vec2& point, LayerMask layers) override;
};

}  // namespace Engine
