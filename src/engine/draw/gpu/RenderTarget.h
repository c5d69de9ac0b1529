#pragma once

#include <memory>
#include <optional>

#include "engine/draw/Painter.h"
#include "engine/draw/View.h"
#include "engine/draw/gpu/Texture.h"

namespace Engine {

class GpuRenderTarget;

// A texture that can be drawn to. Without a display it stays empty.
class RenderTarget final : public Texture {
public:
    // Creates a transparent target. GPU memory is reused when a target is destroyed. Shaders that draw each pixel only
    // once need a stencil.
    static std::shared_ptr<RenderTarget> Take(int width, int height, bool withStencil = false);
    ~RenderTarget() override;

    // Draws the painter's triangles. Without a background colour it draws over what is there.
    void Draw(const Painter& painter, const View& view, const std::optional<Color>& background = {});
    Picture Read() const;

private:
    RenderTarget(int width, int height) : Texture(width, height, {}) {}
};

}  // namespace Engine
