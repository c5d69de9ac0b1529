#pragma once

#include <GLES3/gl3.h>

#include "engine/draw/Picture.h"
#include "engine/draw/gpu/Texture.h"

namespace Engine {

// A texture on the graphics chip. Its colours are multiplied by their alpha, so that blending between pixels brings no
// dark rims, and what was drawn into it can be drawn again. The pictures that it is given are multiplied already.
class GpuTexture {
public:
    // What is drawn at less than half its size looks smoother if the chip has it in half its size, too.
    explicit GpuTexture(const Picture& picture, const Picture& halfSize = {});
    GpuTexture(const GpuTexture&) = delete;
    virtual ~GpuTexture();

    void Change(int x, int y, const Picture& part);
    void Bind(int unit, const Texture::Options& options);

protected:
    GpuTexture(int width, int height, bool hasHalfSize);

    GLuint name_ = 0;

private:
    void BindToChange() const;
    void SetOptions(const Texture::Options& options);

    const bool hasHalfSizeMipmap_;
    Texture::Options options_;
};

// One to draw into.
class GpuRenderTarget final : public GpuTexture {
public:
    GpuRenderTarget(int width, int height, bool hasStencil);
    ~GpuRenderTarget() override;

    const int width, height;
    const bool hasStencil;

    // What is drawn from now on goes here.
    void Begin() const;

private:
    GLuint frameBuffer_ = 0;
    GLuint stencil_ = 0;
};

// What is being drawn into, in colours that aren't multiplied any more.
Picture ReadDrawn(int width, int height);

}  // namespace Engine
