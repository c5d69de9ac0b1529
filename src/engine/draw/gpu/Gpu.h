#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <vector>

#include "engine/AppState.h"
#include "engine/base/Color.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/draw/View.h"
#include "engine/draw/gpu/BatchMerger.h"
#include "engine/draw/gpu/GpuTexture.h"

namespace Engine {

// The GPU. It exists only while there is a window. Used only by the classes that implement drawing; they have to check
// Exists first.
class Gpu : public AppState<Gpu> {
public:
    Gpu();  // the window's OpenGL context has to be current

    // Draws on a target, or on the screen if it is null. Without a background colour it draws over what is there.
    void Draw(const Painter& painter, const View& view, const GpuRenderTarget* target,
              const std::optional<Color>& background);
    // Switches drawing on the screen on or off.
    void SetDrawsScreen(bool draws) { drawsScreen_ = draws; }
    static Picture ReadScreen();
    void Bind(const Texture* texture, int unit);  // a white one if null

    // Render targets are reused.
    std::unique_ptr<GpuRenderTarget> TakeRenderTarget(int width, int height, bool hasStencil);
    void ReturnRenderTarget(std::unique_ptr<GpuRenderTarget> target);

    int mipLimit = 0;  // see Texture::SetMipLimit

    // Bytes of all textures and render targets.
    struct Memory {
        std::size_t now = 0, most = 0;
    };
    const Memory& TextureMemory() const { return memory_; }
    void CountMemory(std::ptrdiff_t change);

private:
    Memory memory_;
    GpuTexture white_{Picture(1, 1, {})};  // for triangles without a texture
    std::vector<std::unique_ptr<GpuRenderTarget>> spareRenderTargets_;
    BatchMerger merger_;
    bool drawsScreen_ = true;
};

}  // namespace Engine
