/*
 * Turns a sprite into triangles: whole, 9-sliced or partly filled. Places in the sprite are given
 * in pixels of its untrimmed size; PointOf turns them into positions and UvOf into texture
 * coordinates. DrawFilled picks the way: Clockwise goes to DrawSector unless the sprite is full,
 * other fills of sprites with borders go to DrawSliced with a smaller visible area, and the rest
 * become a single cut quad. Transparent borders aren't drawn, though sizes and amounts refer to
 * the whole sprite.
 */
#include "engine/draw/SpriteShape.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <numbers>

namespace Engine {

namespace {

// Computes the 9-slicing in one direction.
struct SlicedAxis {
    float size, low, high;  // size of the sprite and its borders, in pixels
    float from, to;         // the rectangle
    float pixelsPerUnit;

    // Borders keep their scale and the center stretches; if the borders don't fit, they shrink and
    // the center vanishes. With size 30, borders of 10, 1 pixel per unit and a rectangle from 0 to
    // 50, pixels 10, 15 and 20 land at 10, 25 and 40. With a rectangle from 0 to 10, all three
    // land at 5.
    float PointOf(float pixel) const {
        const float borders = low + high;
        const float unitsPerPixel = std::min(1 / pixelsPerUnit, borders > 0 ? (to - from) / borders : 1.0f);
        if (pixel <= low) return from + pixel * unitsPerPixel;
        if (pixel >= size - high) return to - (size - pixel) * unitsPerPixel;
        // If the borders fill the sprite, the cases above have caught each pixel, so this doesn't
        // divide by zero.
        return glm::mix(from + low * unitsPerPixel, to - high * unitsPerPixel, (pixel - low) / (size - borders));
    }

    struct Piece {
        float from, to, fromPixel, toPixel;
    };
    // The three parts, without transparent borders and clipped to the visible area.
    std::array<Piece, 3> Pieces(float trimMin, float trimMax, float shownMin, float shownMax) const {
        const float cuts[4] = {0, low, size - high, size};
        std::array<Piece, 3> pieces;
        for (int i = 0; i < 3; ++i) {
            const float fromPixel = std::clamp(cuts[i], trimMin, trimMax);
            const float toPixel = std::clamp(cuts[i + 1], trimMin, trimMax);
            const float start = PointOf(fromPixel), end = PointOf(toPixel);
            // The lower limit avoids a division by zero for parts that were trimmed away.
            float density = (toPixel - fromPixel) / std::max(end - start, 0.001f);
            // At 1 pixel per unit, a center from pixel 10 to 20 that gets 5 units shows pixels 10
            // to 15.
            if (i == 1) density = std::min(density, pixelsPerUnit);  // the center is cut instead of squeezed
            const float from = std::clamp(start, shownMin, shownMax), to = std::clamp(end, shownMin, shownMax);
            pieces[i] = {from, to, fromPixel + (from - start) * density, fromPixel + (to - start) * density};
        }
        return pieces;
    }
};

// The filled part of a rectangle.
Rect FilledPart(Rect rect, Fill from, float amount) {
    const Vec2 empty = rect.Size() * (1 - amount);
    switch (from) {
        case Fill::Left:
            rect.max.x -= empty.x;
            break;
        case Fill::Right:
            rect.min.x += empty.x;
            break;
        case Fill::Bottom:
            rect.max.y -= empty.y;
            break;
        default:
            rect.min.y += empty.y;
    }
    return rect;
}

// Distance from a point inside a rectangle to its edge, in a direction.
float DistanceToEdge(const Rect& rect, const Vec2& point, const Vec2& direction) {
    float distance = std::numeric_limits<float>::max();
    for (int axis : {0, 1}) {
        if (direction[axis] == 0) continue;
        const float edge = direction[axis] > 0 ? rect.max[axis] : rect.min[axis];
        distance = std::min(distance, (edge - point[axis]) / direction[axis]);
    }
    return distance;
}

}  // namespace

Rect AreaOf(const Sprite& sprite) {
    const Vec2 size = sprite->size / sprite->pixelsPerUnit;
    // 200 x 100 pixels at 100 per unit with the pivot (0.5, 0) give an area from (-1, 0) to (1,
    // 1).
    const Vec2 corner = -sprite->pivot * size;
    return {corner, corner + size};
}

Vec2 SpriteShape::UvOf(const Vec2& pixel) const {
    const Sprite::Data& drawing = *sprite;
    // Pixels outside the trimmed area would give coordinates beyond the drawing's part of the
    // texture, so callers cut to that area first.
    const Vec2 inTexture = (pixel - drawing.trimMin) / (drawing.trimMax - drawing.trimMin);
    return glm::mix(drawing.uvMin, drawing.uvMax, inTexture);
}

void SpriteShape::SetCorners(Vertex* corners) const {
    const Sprite::Data& drawing = *sprite;
    SetQuad(corners, To2D(transform), {PointOf(drawing.trimMin), PointOf(drawing.trimMax)},
            {drawing.uvMin, drawing.uvMax}, color);
}

void SpriteShape::Draw(Painter& painter) const { SetCorners(painter.Quads(1, sprite->texture.get(), material)); }

// `area` places the borders and `shown` just cuts them, so they don't move while a bar fills.
void SpriteShape::DrawSliced(Painter& painter, const Rect& shown) const {
    const Sprite::Data& drawing = *sprite;
    std::array<SlicedAxis::Piece, 3> pieces[2];
    for (int axis : {0, 1}) {
        const SlicedAxis sliced{drawing.size[axis], drawing.border[axis], drawing.border[axis + 2],
                                area.min[axis],     area.max[axis],       drawing.pixelsPerUnit};
        pieces[axis] = sliced.Pieces(drawing.trimMin[axis], drawing.trimMax[axis], shown.min[axis], shown.max[axis]);
    }
    Vertex* corners = painter.Quads(9, drawing.texture.get(), material);
    for (const auto& x : pieces[0]) {
        for (const auto& y : pieces[1]) {
            SetQuad(corners, To2D(transform), {{x.from, y.from}, {x.to, y.to}},
                    {UvOf({x.fromPixel, y.fromPixel}), UvOf({x.toPixel, y.toPixel})}, color);
            corners += 4;
        }
    }
}

void SpriteShape::DrawFilled(Painter& painter, Fill from, float amount) const {
    if (amount <= 0) return;
    if (from != Fill::Clockwise && sprite->border != Vec4(0)) {
        return DrawSliced(painter, FilledPart(area, from, amount));
    }
    if (amount >= 1) return Draw(painter);
    if (from == Fill::Clockwise) return DrawSector(painter, amount * 2 * std::numbers::pi_v<float>);
    const Rect filled = FilledPart({{0, 0}, sprite->size}, from, amount);
    // In a sprite 100 pixels wide and trimmed to 20 to 80, half from the left shows 20 to 50, and
    // a tenth shows nothing.
    const Rect pixels = filled.Intersection({sprite->trimMin, sprite->trimMax});
    if (pixels.min.x == pixels.max.x || pixels.min.y == pixels.max.y) return;
    SetQuad(painter.Quads(1, sprite->texture.get(), material), To2D(transform),
            {PointOf(pixels.min), PointOf(pixels.max)}, {UvOf(pixels.min), UvOf(pixels.max)}, color);
}

// Draws a sector around the centre, clockwise from the top to an angle in radians.
void SpriteShape::DrawSector(Painter& painter, float angle) const {
    const Rect shown{sprite->trimMin, sprite->trimMax};
    // DistanceToEdge needs a point inside the shown area, and the middle of the whole sprite may
    // lie outside it.
    const Vec2 center = glm::clamp(sprite->size * 0.5f, shown.min, shown.max);
    const auto edgeAt = [&](float angle) {
        const Vec2 direction{std::sin(angle), std::cos(angle)};
        return center + direction * DistanceToEdge(shown, center, direction);
    };
    // Room for the center, the start at the top, up to four corners and the end.
    Vec2 pixels[7] = {center, edgeAt(0)};
    int count = 2;
    // Clockwise from the upper right, so that the angles rise and the outline stays in order.
    for (const Vec2& corner : {shown.max, Vec2(shown.max.x, shown.min.y), shown.min, Vec2(shown.min.x, shown.max.y)}) {
        const Vec2 direction = corner - center;
        // With x first, the angle counts clockwise from the top. Corners on the left come out
        // negative and are shifted by a full turn: -45 degrees becomes 315.
        float cornerAngle = std::atan2(direction.x, direction.y);
        if (cornerAngle < 0) cornerAngle += 2 * std::numbers::pi_v<float>;
        if (cornerAngle < angle) pixels[count++] = corner;
    }
    pixels[count++] = edgeAt(angle);

    static constexpr std::uint32_t Fan[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6};
    // Half of a square has the center, the top, two corners and the bottom: 5 points, 3 triangles,
    // 9 indices.
    const std::span<const std::uint32_t> triangles(Fan, (count - 2) * 3);
    Vertex* vertex = painter.Triangles(count, triangles, sprite->texture.get(), material);
    for (int i = 0; i < count; ++i) vertex[i] = {TransformPoint(transform, PointOf(pixels[i])), UvOf(pixels[i]), color};
}

}  // namespace Engine
