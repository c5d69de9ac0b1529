#pragma once

#include "engine/base/Color.h"
#include "engine/base/Enum.h"
#include "engine/base/Rect.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Sprite.h"

namespace Engine {

// From where a filled image fills up.
ENGINE_ENUM(Fill, int, Left, Right, Bottom, Top, Clockwise)

// A drawing laid over a rectangle of an object's own space.
struct SpriteShape {
    const Sprite& sprite;
    Rect area;              // of the whole drawing with its empty edge; mirrored if its sides are swapped
    const Mat4& transform;  // of the object in the world
    Color32 color;
    const Material* material = nullptr;

    void Draw(Painter& painter) const;
    // Four vertices, for who draws many at once.
    void SetCorners(Vertex* corners) const;
    // The borders keep their size, unless the rectangle is too small for them. Only what lies inside `shown`, an area
    // in the object's own space, is drawn.
    void DrawSliced(Painter& painter, const Rect& shown) const;
    void DrawSliced(Painter& painter) const { DrawSliced(painter, area); }
    // Only a part, from none of it to all while the amount goes from 0 to 1. What has borders is sliced first.
    void DrawFilled(Painter& painter, Fill from, float amount) const;

private:
    Vec2 PointOf(const Vec2& pixel) const { return area.min + pixel / sprite->size * area.Size(); }
    Vec2 UvOf(const Vec2& pixel) const;
    void DrawSector(Painter& painter, float angle) const;
};

// Where a drawing lies in its own size, with its pivot at (0, 0).
Rect AreaOf(const Sprite& sprite);

}  // namespace Engine
