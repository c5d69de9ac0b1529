#pragma once

#include <cstddef>
#include <memory>

#include "engine/draw/Painter.h"
#include "engine/draw/View.h"
#include "engine/draw/gpu/RenderTarget.h"

namespace Engine {

// Lets objects fade whose parts overlap, such as figures. Each is first drawn opaquely into a texture, which all share,
// and from there as a single picture. Otherwise its parts would show through each other.
class FadeLayer {
public:
    // For one picture of a camera. The texture is only created when something fades.
    FadeLayer(const View& view, const Vec2& size) : view_(view), size_(size) {}

    // Draws an object with `drawParts(painter)`.
    template <class DrawParts>
    static void Draw(Painter& painter, float opacity, const DrawParts& drawParts) {
        if (opacity >= 1) return drawParts(painter);
        if (opacity <= 0) return;
        if (FadeLayer* layer = painter.GetFadeLayer()) {
            Painter& parts = Parts();
            drawParts(parts);
            if (layer->Compose(parts, painter, opacity)) return;
        }
        const std::size_t first = painter.VertexCount();
        drawParts(painter);
        painter.Fade(first, opacity);
    }

private:
    // An empty painter. It is reused to avoid allocations.
    static Painter& Parts();
    // Returns false if there is no space left in the texture.
    bool Compose(const Painter& parts, Painter& painter, float opacity);
    // Reserves an area of the texture, and sets its lower left corner.
    bool Reserve(const Vec2& size, Vec2& corner);

    View view_;
    Vec2 size_;  // of the picture and of the texture, in pixels
    std::shared_ptr<RenderTarget> texture_;
    Vec2 nextCorner_{0, 0};  // areas are arranged in rows
    float rowHeight_ = 0;
};

}  // namespace Engine
