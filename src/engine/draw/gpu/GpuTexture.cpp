/*
 * Creates OpenGL ES textures and render targets, fills them with premultiplied pixels and reads
 * drawn pixels back. The public constructor first runs the protected one, which allocates the
 * storage and registers the texture with Gpu, and then uploads the pixels. options_ mirrors the
 * filter and wrap state of the GL object, so that Bind can skip needless changes. bytes_ holds
 * what the destructor takes off Gpu's memory count again.
 */
#include "engine/draw/gpu/GpuTexture.h"

#include <algorithm>

#include "engine/draw/gpu/Gpu.h"

namespace Engine {

namespace {

// Writes to the texture that is bound to the active unit, so BindForUpdate has to run first.
void SetPixels(int level, int x, int y, const Picture& part) {
    glTexSubImage2D(GL_TEXTURE_2D, level, x, y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE, part.pixels.data());
}

// Rounds to the nearest value: channel 64 with alpha 128 gives (16320 + 64) / 128 = 128. A channel
// above its alpha would exceed 255 and is capped. Alpha must not be 0, as it is the divisor.
std::uint8_t Unmultiplied(std::uint8_t channel, std::uint8_t alpha) {
    return static_cast<std::uint8_t>(std::min((channel * 255 + alpha / 2) / alpha, 255));
}

}  // namespace

GpuTexture::GpuTexture(const Picture& picture, const Picture& halfSize)
    : GpuTexture(picture.width, picture.height, !halfSize.pixels.empty()) {
    SetPixels(0, 0, 0, picture);
    if (hasHalfSizeMipmap_) SetPixels(1, 0, 0, halfSize);
}

GpuTexture::GpuTexture(int width, int height, bool hasHalfSize) : hasHalfSizeMipmap_(hasHalfSize) {
    glGenTextures(1, &name_);
    BindForUpdate();
    glTexStorage2D(GL_TEXTURE_2D, hasHalfSizeMipmap_ ? 2 : 1, GL_RGBA8, width, height);
    // A new GL texture has other defaults, so this makes its state agree with options_ before Bind
    // compares them.
    SetOptions({});
    bytes_ = std::ptrdiff_t{4} * width * height;
    // The mipmap has half the width and height: 64 x 32 pixels take 8192 bytes, and 2048 more with
    // it.
    if (hasHalfSizeMipmap_) bytes_ += bytes_ / 4;
    Gpu::Instance().Add(*this);
    Gpu::Instance().CountMemory(bytes_);
}

GpuTexture::~GpuTexture() {
    if (!Gpu::Exists()) return;
    glDeleteTextures(1, &name_);
    Gpu::Instance().Remove(*this);
    Gpu::Instance().CountMemory(-bytes_);
}

void GpuTexture::Update(int x, int y, const Picture& part) {
    BindForUpdate();
    SetPixels(0, x, y, part);
}

// Uses a texture unit that no shader uses.
void GpuTexture::BindForUpdate() const {
    glActiveTexture(GL_TEXTURE15);
    glBindTexture(GL_TEXTURE_2D, name_);
}

void GpuTexture::Bind(int unit, const Texture::Options& options) {
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(GL_TEXTURE_2D, name_);
    if (options != options_) SetOptions(options);
}

void GpuTexture::SetOptions(const Texture::Options& options) {
    options_ = options;
    const GLint filter = options.smooth ? GL_LINEAR : GL_NEAREST;
    const GLint smallFilter = options.smooth && hasHalfSizeMipmap_ ? GL_LINEAR_MIPMAP_NEAREST : filter;
    const GLint wrap = options.repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smallFilter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

GpuRenderTarget::GpuRenderTarget(int width, int height, bool hasStencil)
    : GpuTexture(width, height, false), width(width), height(height), hasStencil(hasStencil) {
    glGenFramebuffers(1, &frameBuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name_, 0);
    if (hasStencil) {
        glGenRenderbuffers(1, &stencil_);
        glBindRenderbuffer(GL_RENDERBUFFER, stencil_);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil_);
        const std::ptrdiff_t stencilBytes = std::ptrdiff_t{1} * width * height;
        Gpu::Instance().CountMemory(stencilBytes);
        // The base destructor subtracts bytes_, so the stencil has to be part of it.
        bytes_ += stencilBytes;
    }
}

GpuRenderTarget::~GpuRenderTarget() {
    if (!Gpu::Exists()) return;
    glDeleteFramebuffers(1, &frameBuffer_);
    // Without a stencil the name is 0, which GL ignores.
    glDeleteRenderbuffers(1, &stencil_);
}

void GpuRenderTarget::Begin() const {
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer_);
    glViewport(0, 0, width, height);
}

Picture ReadPixels(int width, int height, int bottom) {
    Picture picture(width, height);
    glReadPixels(0, bottom, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    for (Color32& pixel : picture.pixels) {
        // Opaque pixels are the same in both forms, and alpha 0 can't be divided by.
        if (pixel.a == 255 || pixel.a == 0) continue;
        pixel = {Unmultiplied(pixel.r, pixel.a), Unmultiplied(pixel.g, pixel.a), Unmultiplied(pixel.b, pixel.a),
                 pixel.a};
    }
    return picture;
}

}  // namespace Engine
