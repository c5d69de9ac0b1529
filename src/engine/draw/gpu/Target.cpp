/*
 * Passes drawing and reading on to a GpuTarget that Take gets from Gpu and the destructor hands
 * back. If there was no Gpu at that time, Draw does nothing and Read returns a picture of the
 * target's size.
 */
#include "engine/draw/gpu/Target.h"

#include "engine/draw/gpu/Gpu.h"

namespace Engine {

std::shared_ptr<Target> Target::Take(int width, int height, bool withStencil) {
    const std::shared_ptr<Target> target(new Target(width, height));
    if (Gpu::Exists()) target->gpu_ = Gpu::TakeTarget(width, height, withStencil);
    return target;
}

Target::~Target() {
    // Ownership moves from gpu_ to the new pointer, so that only one of them can delete it.
    if (gpu_) Gpu::ReturnTarget(std::unique_ptr<GpuTarget>(static_cast<GpuTarget*>(gpu_.release())));
}

void Target::Draw(const Painter& painter, const View& view, const std::optional<Color>& background) {
    if (gpu_) Gpu::Draw(painter, view, static_cast<GpuTarget*>(gpu_.get()), background);
}

Picture Target::Read() const {
    if (!gpu_) return Picture(Width(), Height());
    static_cast<GpuTarget&>(*gpu_).Begin();
    return ReadDrawn(Width(), Height());
}

}  // namespace Engine
