#pragma once

#include "engine/base/Color.h"
#include "engine/base/Enum.h"
#include "engine/base/Rect.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Sprite.h"

namespace Engine {

// Where a partly filled image starts to fill.
ENGINE_ENUM(Fill, int, Left, Right, Bottom, Top, Clockwise)

// A sprite to be drawn in a rectangle.
struct SpriteShape {
    const Sprite& sprite;
    Rect area;              // in local space, including transparent borders; mirrored if min and max are swapped
    const Mat4& transform;  // from local to world space
    Color32 color;
    const Material* material = nullptr;

    void Draw(Painter& painter) const;
    // Sets the four vertices of a quad from Painter::Quads.
    void SetCorners(Vertex* corners) const;
    // Draws with 9-slicing: borders keep their size, unless the rectangle is too small. Only the part inside `shown`,
    // which is in local space, is drawn.
    void DrawSliced(Painter& painter, const Rect& shown) const;
    void DrawSliced(Painter& painter) const { DrawSliced(painter, area); }
    // Draws a part of the sprite; an amount of 1 is all of it. Sprites with borders are 9-sliced.
    void DrawFilled(Painter& painter, Fill from, float amount) const;

private:
    Vec2 PointOf(const Vec2& pixel) const { return area.min + pixel / sprite->size * area.Size(); }
    Vec2 UvOf(const Vec2& pixel) const;
    void DrawSector(Painter& painter, float angle) const;
};

// Rectangle of a sprite in its own size, with the pivot at (0, 0).
Rect AreaOf(const Sprite& sprite);

}  // namespace Engine
