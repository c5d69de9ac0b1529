#pragma once

#include "engine/draw/Sprite.h"
#include "engine/draw/SpriteShape.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

// Shows a drawing in an object's rectangle, or a plain colour. A drawing with borders is sliced: they keep their size.
class Image : public Graphic, public Measured {
public:
    const Sprite& GetSprite() const { return sprite_; }
    void SetSprite(Sprite sprite);
    // Shown in place of its own drawing, as long as there is one: a pressed button, for example.
    void SetOverrideSprite(Sprite sprite) { overrideSprite_ = std::move(sprite); }
    // Gives the rectangle the size of the drawing.
    void SetNativeSize();

    // Only a part is shown, from none of it to all while the amount goes from 0 to 1.
    float FillAmount() const { return fillAmount_; }
    void SetFillAmount(float amount) { fillAmount_ = amount; }
    void SetFillFrom(Fill from) { fillFrom_ = from; }
    // As large as the rectangle allows, without changing its shape.
    void SetPreserveAspect(bool preserveAspect) { preserveAspect_ = preserveAspect; }

    void Draw(Painter& painter) override;
    Extent Measure(int axis) override;
    void Fields(FieldReader& f) override;

private:
    Sprite sprite_, overrideSprite_;
    float fillAmount_ = 1;
    Fill fillFrom_ = Fill::Left;
    bool preserveAspect_ = false;
};

}  // namespace Engine
