/*
 * Lets callers draw to a texture and read it back, using a GpuRenderTarget from Gpu. Take fetches
 * it and the destructor returns it; without one, Draw does nothing and Read only gives a picture
 * of the right size.
 */
#include "engine/draw/gpu/RenderTarget.h"

#include "engine/draw/gpu/Gpu.h"

namespace Engine {

std::shared_ptr<RenderTarget> RenderTarget::Take(int width, int height, bool withStencil) {
    const std::shared_ptr<RenderTarget> target(new RenderTarget(width, height));
    if (Gpu::Exists()) target->gpu_ = Gpu::Instance().TakeRenderTarget(width, height, withStencil);
    return target;
}

RenderTarget::~RenderTarget() {
    if (!gpu_ || !Gpu::Exists()) return;
    // Releasing it here keeps the destructor of Texture from deleting it.
    std::unique_ptr<GpuRenderTarget> target(static_cast<GpuRenderTarget*>(gpu_.release()));
    Gpu::Instance().ReturnRenderTarget(std::move(target));
}

void RenderTarget::Draw(const Painter& painter, const View& view, const std::optional<Color>& background) {
    if (gpu_) Gpu::Instance().Draw(painter, view, static_cast<GpuRenderTarget*>(gpu_.get()), background);
}

Picture RenderTarget::Read() const {
    if (!gpu_) return Picture(Width(), Height());
    // ReadPixels reads from whichever framebuffer is bound.
    static_cast<GpuRenderTarget&>(*gpu_).Begin();
    return ReadPixels(Width(), Height());
}

}  // namespace Engine
