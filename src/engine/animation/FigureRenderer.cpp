/*
 * Draws a figure in the world or in the UI; the two classes differ in the scale and the source of
 * the color they pass to Figure::Draw.
 */
#include "engine/animation/FigureRenderer.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

ENGINE_COMPONENT(FigureRenderer);
ENGINE_COMPONENT(FigureGraphic);

void FigureRenderer::Draw(Painter& painter) {
    // The scale is 0.01, so 250 pixels span 2.5 units.
    Figure::Draw(painter, Object().LocalToWorld(), 1 / PixelsPerUnit, color_, GetMaterial().get());
}

void FigureRenderer::Fields(FieldReader& f) {
    Renderer::Fields(f);
    ReadFields(f);
    f("color", color_);
}

void FigureGraphic::Draw(Painter& painter) {
    Figure::Draw(painter, Object().LocalToWorld(), 1, ShownColor(), GetMaterial().get());
}

void FigureGraphic::Fields(FieldReader& f) {
    Graphic::Fields(f);
    ReadFields(f);
}

}  // namespace Engine
