#pragma once

#include <memory>
#include <optional>

#include "engine/draw/Painter.h"
#include "engine/draw/View.h"
#include "engine/draw/gpu/Texture.h"

namespace Engine {

class GpuRenderTarget;

// A picture to draw into, off the screen. It can be drawn itself like any other texture. Without a display it stays
// empty.
class RenderTarget final : public Texture {
public:
    // Transparent at first. Its memory comes from a pool, to which it returns when nobody holds the target any more.
    // What draws each pixel only once needs a stencil.
    static std::shared_ptr<RenderTarget> Take(int width, int height, bool withStencil = false);
    ~RenderTarget() override;

    // What the painter holds. Without a background, what is there already stays.
    void Draw(const Painter& painter, const View& view, const std::optional<Color>& background = {});
    Picture Read() const;

private:
    RenderTarget(int width, int height) : Texture(width, height, {}) {}
};

}  // namespace Engine
