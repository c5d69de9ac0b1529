#pragma once

#include "engine/base/Color.h"
#include "engine/draw/Renderer.h"

namespace Engine {

// Base of what the UI shows in an object's rectangle: images and texts.
class Graphic : public Renderer {
public:
    static constexpr bool NeedsRect = true;

    const Color& GetColor() const { return color_; }
    virtual void SetColor(const Color& color) { color_ = color; }
    // Controls tint what is on them while they are pressed or switched off.
    void SetTint(const Color& tint) { tint_ = tint; }
    Color Tinted(const Color& color) const {
        return {color.r * tint_.r, color.g * tint_.g, color.b * tint_.b, color.a * tint_.a};
    }
    Color ShownColor() const { return Tinted(color_); }

    // Whether it takes touches, or lets them through to what is behind it.
    bool TakesTouches() const { return takesTouches_; }
    void SetTakesTouches(bool takes) { takesTouches_ = takes; }

    SceneObject* HitTest(const Vec2& point, LayerMask layers) override;
    void Fields(FieldReader& f) override;

private:
    Color color_, tint_;
    bool takesTouches_ = true;
};

// Shows nothing, but takes touches in its rectangle. It also serves in the world.
class TouchArea final : public Graphic {
public:
    // What has to be touched, but shows nothing itself, gets one.
    static void Ensure(SceneObject& object);

    void Draw(Painter&) override {}
};

}  // namespace Engine
