#pragma once

#include "engine/animation/Figure.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// Draws a figure in the world, with its origin at the object's position:
//
//   <FigureRenderer data="unit/grunt.scml/grunt_grunt_SkeletonData" animation="walk"/>
class FigureRenderer final : public Renderer, public Figure {
public:
    static constexpr float PixelsPerUnit = 100;

    const Color& GetColor() const { return color_; }
    void SetColor(const Color& color) { color_ = color; }

    void Draw(Painter& painter) override;

    void OnCreate() override { Prepare(); }
    void OnEnable() override { Start(Object()); }
    void OnDisable() override { Stop(); }
    void Fields(FieldReader& f) override;

private:
    Color color_;
};

// Draws a figure in the UI, where a unit is one of the figure's pixels.
class FigureGraphic final : public Graphic, public Figure {
public:
    void Draw(Painter& painter) override;

    void OnCreate() override { Prepare(); }
    void OnEnable() override { Start(Object()); }
    void OnDisable() override { Stop(); }
    void Fields(FieldReader& f) override;
};

}  // namespace Engine
