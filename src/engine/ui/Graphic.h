#pragma once

#include "engine/base/Color.h"
#include "engine/draw/Renderer.h"

namespace Engine {

// Base class of visible UI components, such as images and texts. They draw in their object's rectangle.
class Graphic : public Renderer {
public:
    static constexpr bool NeedsRect = true;

    const Color& GetColor() const { return color_; }
    virtual void SetColor(const Color& color) { color_ = color; }
    // Multiplied with the colour. Controls set it on their graphics while they are pressed or disabled.
    void SetTint(const Color& tint) { tint_ = tint; }
    Color Tinted(const Color& color) const {
        return {color.r * tint_.r, color.g * tint_.g, color.b * tint_.b, color.a * tint_.a};
    }
    Color ShownColor() const { return Tinted(color_); }

    // Whether it receives touches. If not, they reach objects behind it.
    bool TakesTouches() const { return takesTouches_; }
    void SetTakesTouches(bool takes) { takesTouches_ = takes; }

    // Smaller graphics also receive touches beside them, in an area of this width and height. Set by controls.
    void SetMinTouchSize(float size) { minTouchSize_ = size; }

    SceneObject* HitTest(const HitQuery& query) override;
    void Fields(FieldReader& f) override;

private:
    Color color_, tint_;
    bool takesTouches_ = true;
    float minTouchSize_ = 0;
};

// An invisible area that receives touches. Can also be used in the world.
class TouchArea final : public Graphic {
public:
    // Returns the object's graphic. If it has none that could receive touches, a TouchArea is added.
    static Graphic& Ensure(SceneObject& object);

    void Draw(Painter&) override {}
};

}  // namespace Engine
