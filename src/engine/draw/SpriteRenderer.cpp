/*
 * Draws one sprite with the object's transform, a color and optional mirroring, by handing a
 * SpriteShape to the painter.
 */
#include "engine/draw/SpriteRenderer.h"

#include "engine/draw/SpriteShape.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

ENGINE_COMPONENT(SpriteRenderer);

void SpriteRenderer::Draw(Painter& painter) {
    if (!sprite_) return;
    Rect area = AreaOf(sprite_);
    // Swapping the sides around the pivot at 0 mirrors the picture: -1 to 3 becomes 1 to -3.
    if (flipX_) area = {{-area.min.x, area.min.y}, {-area.max.x, area.max.y}};
    if (flipY_) area = {{area.min.x, -area.min.y}, {area.max.x, -area.max.y}};
    SpriteShape{sprite_, area, Object().LocalToWorld(), ToColor32(color_), GetMaterial().get()}.Draw(painter);
}

void SpriteRenderer::Fields(FieldReader& f) {
    Renderer::Fields(f);
    f("sprite", sprite_)("color", color_)("flipX", flipX_)("flipY", flipY_);
}

}  // namespace Engine
