#pragma once

#include <memory>
#include <optional>

#include "engine/base/Color.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/draw/View.h"
#include "engine/draw/gpu/GpuTexture.h"

namespace Engine {

// The graphics chip, which is there while there is a window. Only what implements drawing uses it, and looks first
// whether it exists.
class Gpu {
public:
    static bool Exists() { return state_ != nullptr; }
    // With the window's context.
    static void Start();
    static void Stop();

    // Onto a target, or the screen if there is none. Without a background, what is there already stays.
    static void Draw(const Painter& painter, const View& view, const GpuRenderTarget* target,
                     const std::optional<Color>& background);
    // Whether what goes to the screen is drawn at all.
    static void SetDrawsScreen(bool draws);
    static Picture ReadScreen();
    static void Bind(const Texture* texture, int unit);

    static std::unique_ptr<GpuRenderTarget> TakeRenderTarget(int width, int height, bool hasStencil);
    static void ReturnRenderTarget(std::unique_ptr<GpuRenderTarget> target);

private:
    struct State;
    static std::unique_ptr<State> state_;
};

}  // namespace Engine
