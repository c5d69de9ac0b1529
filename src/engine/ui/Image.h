#pragma once

#include "engine/draw/Sprite.h"
#include "engine/draw/SpriteShape.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

// Draws a sprite in its object's rectangle, or a plain colour without one. Sprites with borders are 9-sliced.
class Image : public Graphic, public Measurable {
public:
    const Sprite& GetSprite() const { return sprite_; }
    void SetSprite(Sprite sprite);
    // Shown instead of the sprite until it is set to an empty one. Buttons use it while they are pressed.
    void SetOverrideSprite(Sprite sprite) { overrideSprite_ = std::move(sprite); }
    // Sets the size of the rectangle to that of the sprite.
    void SetNativeSize();

    // Shows only a part of the image; 1 is all of it.
    float FillAmount() const { return fillAmount_; }
    void SetFillAmount(float amount) { fillAmount_ = amount; }
    // Scales the sprite to the rectangle without changing its aspect ratio.
    void SetPreserveAspect(bool preserveAspect) { preserveAspect_ = preserveAspect; }

    void Draw(Painter& painter) override;
    Renderer* FindCover(const CoverQuery& query) override;
    SizeHint Measure(int axis) override;
    void Fields(FieldReader& f) override;

private:
    Sprite sprite_, overrideSprite_;
    float fillAmount_ = 1;
    Fill fillFrom_ = Fill::Left;
    bool preserveAspect_ = false;
};

}  // namespace Engine
