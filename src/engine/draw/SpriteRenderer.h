#pragma once

#include "engine/base/Color.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"

namespace Engine {

// Draws a sprite in the world, with its pivot at the object's position.
class SpriteRenderer final : public Renderer {
public:
    const Sprite& GetSprite() const { return sprite_; }
    void SetSprite(Sprite sprite) { sprite_ = std::move(sprite); }
    const Color& GetColor() const { return color_; }
    void SetColor(const Color& color) { color_ = color; }

    // Mirrors the sprite at its pivot.
    bool FlipX() const { return flipX_; }
    bool FlipY() const { return flipY_; }
    void SetFlipX(bool flip) { flipX_ = flip; }
    void SetFlipY(bool flip) { flipY_ = flip; }

    void Draw(Painter& painter) override;
    void Fields(FieldReader& f) override;

private:
    Sprite sprite_;
    Color color_;
    bool flipX_ = false;
    bool flipY_ = false;
};

}  // namespace Engine
