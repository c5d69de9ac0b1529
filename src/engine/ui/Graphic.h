#pragma once

#include "engine/base/Color.h"
#include "engine/draw/Renderer.h"

namespace Engine {

class RectTransform;

// Base of what the UI shows in an object's rectangle: images and texts.
class Graphic : public Renderer {
public:
    const Color& GetColor() const { return color_; }
    virtual void SetColor(const Color& color) { color_ = color; }
    // The colour as it is drawn: with the opacity of the groups that it is in.
    Color ShownColor() const;

    // Whether it takes touches, or lets them through to what is behind it.
    bool TakesTouches() const { return takesTouches_; }
    void SetTakesTouches(bool takes) { takesTouches_ = takes; }

    void Fields(FieldReader& f) override;

private:
    Color color_;
    bool takesTouches_ = true;
};

}  // namespace Engine
