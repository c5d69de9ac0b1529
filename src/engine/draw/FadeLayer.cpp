/*
 * Composes the parts of a fading object in a texture and adds them to the painter as one quad with
 * the wanted opacity. Compose measures the pixels that the parts take up, Reserve finds room for
 * them in rows, and the texture is taken when the first object gets room.
 */
#include "engine/draw/FadeLayer.h"

#include <algorithm>

#include "engine/base/Numbers.h"

namespace Engine {

// Clearing also removes the fade layer. An object that fades inside another therefore fades by its
// vertices, and doesn't overwrite the parts being collected here.
Painter& FadeLayer::Parts() {
    static Painter parts;
    parts.Clear();
    return parts;
}

// The area in the texture has the same pixels as the one on the screen, so nothing gets blurred.
bool FadeLayer::Compose(const Painter& parts, Painter& painter, float opacity) {
    if (parts.Vertices().empty()) return true;
    const auto toPixels = [&](const Vec2& point) { return (view_.FromWorld(point) + 1.0f) * 0.5f * size_; };
    const auto toWorld = [&](const Vec2& pixel) { return view_.ToWorld(pixel / size_ * 2.0f - 1.0f); };
    const Vec2 start = toPixels(parts.Vertices()[0].position);
    Rect area{start, start};
    for (const Vertex& vertex : parts.Vertices()) area = area.Including(toPixels(vertex.position));
    area = {glm::floor(area.min), glm::ceil(area.max)};
    if (area.max.x <= 0 || area.max.y <= 0 || area.min.x >= size_.x || area.min.y >= size_.y) return true;

    Vec2 corner;
    if (!Reserve(area.Size(), corner)) return false;
    if (!texture_) texture_ = RenderTarget::Take(ToInt(size_.x), ToInt(size_.y));
    View view = view_;
    // Shifts the view so that the area lands on its reserved corner. If it starts at pixel 300 and
    // the corner is at 100, the centre moves by 200 pixels.
    view.center = toWorld(size_ * 0.5f + area.min - corner);
    texture_->Draw(parts, view);

    const Color32 color = ToColor32({1, 1, 1, opacity});
    Vertex* vertex = painter.Quads(1, texture_.get());
    for (const Vec2& part : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
        const Vec2 offset = part * area.Size();
        *vertex++ = {toWorld(area.min + offset), (corner + offset) / size_, color};
    }
    return true;
}

bool FadeLayer::Reserve(const Vec2& size, Vec2& corner) {
    if (nextCorner_.x + size.x > size_.x) {
        nextCorner_ = {0, nextCorner_.y + rowHeight_};
        rowHeight_ = 0;
    }
    corner = nextCorner_;
    if (corner.x + size.x > size_.x || corner.y + size.y > size_.y) return false;
    nextCorner_.x += size.x;
    rowHeight_ = std::max(rowHeight_, size.y);
    return true;
}

}  // namespace Engine
