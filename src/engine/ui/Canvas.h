#pragma once

#include "engine/draw/RendererGroup.h"

namespace Engine {

// The root of a part of the UI. It fills the screen and is centred on the origin. Its height is always the same; the
// width follows from the screen's aspect ratio.
class Canvas final : public TreeGroup {
public:
    static constexpr bool NeedsRect = true;
    static constexpr float Height = 1536;

    // The rectangle of every canvas.
    static Rect Area();
};

// Sets the transparency of its object and all children, and can disable the controls in them.
class CanvasGroup final : public TreeGroup {
public:
    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha) { alpha_ = alpha; }
    // Whether controls in the group can be used. Disabled ones still receive touches.
    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable) { interactable_ = interactable; }
    // Whether it receives touches. If not, they reach objects behind it.
    bool TakesTouches() const { return takesTouches_; }
    void SetTakesTouches(bool takes) { takesTouches_ = takes; }

    void Draw(Painter& painter) override;
    SceneObject* HitTest(const HitQuery& query) override;
    Renderer* FindCover(const CoverQuery& query) override;
    void Fields(FieldReader& f) override;

private:
    float alpha_ = 1;
    bool interactable_ = true;
    bool takesTouches_ = true;
};

// Clips its object and all children at its rectangle.
class RectMask final : public TreeGroup {
public:
    static constexpr bool NeedsRect = true;

    void Draw(Painter& painter) override;
    SceneObject* HitTest(const HitQuery& query) override;
    Renderer* FindCover(const CoverQuery& query) override;
};

}  // namespace Engine
