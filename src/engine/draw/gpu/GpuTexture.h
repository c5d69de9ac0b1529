#pragma once

#include <GLES3/gl3.h>

#include <cstddef>
#include <functional>

#include "engine/draw/Picture.h"
#include "engine/draw/gpu/Texture.h"

namespace Engine {

// A texture in GPU memory. Its colours are premultiplied with their alpha, so that blending between pixels gives no
// dark edges. Pictures have to be premultiplied by the caller.
class GpuTexture {
public:
    // `halfSize` is an optional mipmap, used when the texture is drawn at less than half its size.
    explicit GpuTexture(const Picture& picture, const Picture& halfSize = {});
    GpuTexture(const GpuTexture&) = delete;
    virtual ~GpuTexture();

    int lastUse = 0;  // the frame in which it was last drawn or loaded
    // Destroys this texture, which can be loaded again when it is drawn. Empty if that isn't possible.
    std::function<void()> unload;

    void Update(int x, int y, const Picture& part);
    void Bind(int unit, const Texture::Options& options);

protected:
    GpuTexture(int width, int height, bool hasHalfSize);

    GLuint name_ = 0;
    std::ptrdiff_t bytes_ = 0;

private:
    void BindForUpdate() const;
    void SetOptions(const Texture::Options& options);

    const bool hasHalfSizeMipmap_;
    Texture::Options options_;
};

// A texture that can be drawn to.
class GpuRenderTarget final : public GpuTexture {
public:
    GpuRenderTarget(int width, int height, bool hasStencil);
    ~GpuRenderTarget() override;

    const int width, height;
    const bool hasStencil;

    // Makes this the target of the following draw calls.
    void Begin() const;

private:
    GLuint frameBuffer_ = 0;
    GLuint stencil_ = 0;
};

// Reads the pixels of the current target, without premultiplied alpha.
Picture ReadPixels(int width, int height, int bottom = 0);

}  // namespace Engine
