#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/AppState.h"
#include "engine/base/Color.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/draw/View.h"
#include "engine/draw/gpu/BatchJoiner.h"
#include "engine/draw/gpu/GpuTexture.h"

namespace Engine {

// The graphics chip, which is there while there is a window. Only what implements drawing uses it, and looks first
// whether it exists.
class Gpu : public AppState<Gpu> {
public:
    Gpu();  // in the window's context

    // Onto a target, or the screen if there is none. Without a background, what is there already stays.
    void Draw(const Painter& painter, const View& view, const GpuRenderTarget* target,
              const std::optional<Color>& background);
    // Whether what goes to the screen is drawn at all.
    void SetDrawsScreen(bool draws) { drawsScreen_ = draws; }
    static Picture ReadScreen();
    void Bind(const Texture* texture, int unit);

    std::unique_ptr<GpuRenderTarget> TakeRenderTarget(int width, int height, bool hasStencil);
    void ReturnRenderTarget(std::unique_ptr<GpuRenderTarget> target);

private:
    GpuTexture white_{Picture(1, 1, {})};  // for what has no texture
    std::vector<std::unique_ptr<GpuRenderTarget>> spareRenderTargets_;
    BatchJoiner joiner_;
    bool drawsScreen_ = true;
};

}  // namespace Engine
