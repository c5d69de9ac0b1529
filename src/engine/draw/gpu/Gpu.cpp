#include "engine/draw/gpu/Gpu.h"

#include <algorithm>
#include <cstddef>
#include <memory>
#include <utility>

#include "engine/Screen.h"
#include "engine/Time.h"
#include "engine/base/Numbers.h"
#include "engine/draw/gpu/GpuProgram.h"
#include "engine/draw/gpu/Shader.h"

namespace Engine {

namespace {

constexpr std::size_t MaxSpareRenderTargets = 4;
constexpr int SpareFrames = 60;  // for which a render target is kept after its last use
// After which a texture can be unloaded, and if memory is short.
constexpr int UnusedFrames = 300, FewUnusedFrames = 10;
constexpr GLuint PositionAttribute = 0, UvAttribute = 1, ColorAttribute = 2;

// All draw calls use the same two buffers. Replacing their whole content lets the driver allocate new memory while the
// GPU still reads the old one.
void CreateBuffers() {
    GLuint buffers[2];
    glGenBuffers(2, buffers);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    const auto attribute = [](GLuint location, GLint count, GLenum type, GLboolean normalized, std::size_t offset) {
        glEnableVertexAttribArray(location);
        glVertexAttribPointer(location, count, type, normalized, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    attribute(PositionAttribute, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, position));
    attribute(UvAttribute, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, uv));
    attribute(ColorAttribute, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, color));
}

void FillBuffers(std::span<const Vertex> vertexData, std::span<const std::uint32_t> indexData) {
    const auto vertices = std::as_bytes(vertexData), indices = std::as_bytes(indexData);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size()), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size()), indices.data(), GL_STREAM_DRAW);
}

void Clear(const std::optional<Color>& background) {
    // The depth buffer isn't used, but it shares its memory with the stencil, and clearing both is faster than clearing
    // one.
    GLbitfield buffers = GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;
    if (background) {
        const Color& color = *background;
        glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
        buffers |= GL_COLOR_BUFFER_BIT;
    }
    glDisable(GL_SCISSOR_TEST);
    glClear(buffers);
}

// Clears the room above and below a screen that doesn't fill the window.
void ClearRoom(int screenBottom) {
    glEnable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    glScissor(0, 0, Screen::Width(), screenBottom);
    glClear(GL_COLOR_BUFFER_BIT);
    glScissor(0, screenBottom + Screen::Height(), Screen::Width(), screenBottom + 1);  // can be higher by one
    glClear(GL_COLOR_BUFFER_BIT);
    glDisable(GL_SCISSOR_TEST);
}

void SetScissor(const std::optional<Rect>& clip, const View& view, const Vec2& size, int bottom) {
    if (!clip) return glDisable(GL_SCISSOR_TEST);
    const Vec2 a = view.FromWorld(clip->min), b = view.FromWorld(clip->max);
    const Vec2 low = glm::round((glm::min(a, b) + 1.0f) * 0.5f * size);
    const Vec2 high = glm::round((glm::max(a, b) + 1.0f) * 0.5f * size);
    glEnable(GL_SCISSOR_TEST);
    glScissor(ToInt(low.x), bottom + ToInt(low.y), ToInt(high.x - low.x), ToInt(high.y - low.y));
}

}  // namespace

Gpu::Gpu() {
    CreateBuffers();
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glStencilFunc(GL_EQUAL, 0, ~0u);  // for shaders that draw each pixel only once
    glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
}

std::unique_ptr<GpuRenderTarget> Gpu::TakeRenderTarget(int width, int height, bool hasStencil) {
    auto& spare = spareRenderTargets_;
    const auto found = std::ranges::find_if(spare, [&](const SpareRenderTarget& each) {
        const GpuRenderTarget& target = *each.target;
        return target.width == width && target.height == height && target.hasStencil == hasStencil;
    });
    std::unique_ptr<GpuRenderTarget> target;
    if (found != spare.end()) {
        target = std::move(found->target);
        spare.erase(found);
    } else {
        target = std::make_unique<GpuRenderTarget>(width, height, hasStencil);
    }
    target->Begin();
    Clear(Color{0, 0, 0, 0});
    return target;
}

void Gpu::ReturnRenderTarget(std::unique_ptr<GpuRenderTarget> target) {
    spareRenderTargets_.push_back({std::move(target), frame_});
    if (spareRenderTargets_.size() > MaxSpareRenderTargets) spareRenderTargets_.erase(spareRenderTargets_.begin());
}

// Unloads at most one texture, so that no frame takes long.
void Gpu::EndFrame() {
    ++frame_;
    reloads_ = false;
    std::erase_if(spareRenderTargets_, [&](const auto& spare) { return frame_ - spare.lastUse > SpareFrames; });
    if (memory_.now <= memoryLimit) return;
    GpuTexture* oldest = nullptr;
    for (GpuTexture* texture : textures_) {
        if (texture->unload && (!oldest || texture->lastUse < oldest->lastUse)) oldest = texture;
    }
    if (!oldest || frame_ - oldest->lastUse <= (memory_.now > memoryMaximum ? FewUnusedFrames : UnusedFrames)) return;
    const auto unload = std::move(oldest->unload);
    unload();
}

void Gpu::UnloadTextures() {
    reloads_ = true;
    const std::vector<GpuTexture*> textures = textures_;  // unloaded ones leave the list
    for (GpuTexture* texture : textures) {
        if (const auto unload = std::move(texture->unload)) unload();
    }
}

void Gpu::CountMemory(std::ptrdiff_t change) {
    memory_.now += change;
    memory_.most = std::max(memory_.most, memory_.now);
}

Picture Gpu::ReadScreen() const {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    return ReadPixels(Screen::Width(), Screen::Height(), screenBottom);
}

void Gpu::Bind(const Texture* texture, int unit) {
    if (texture) {
        texture->OnGpu().Bind(unit, texture->GetOptions());
    } else {
        white_.Bind(unit, {});
    }
}

void Gpu::CountUpload(std::size_t bytes) {
    uploaded_ = Uploaded() + bytes;
    lastUploads_ = Time::Frame();
}

std::size_t Gpu::Uploaded() const { return lastUploads_ == Time::Frame() ? uploaded_ : 0; }

// A frame waits for a large picture or two small ones, so that none takes long. The player hardly sees that others come
// a few frames later, unless they would have covered something.
bool Gpu::CanAppearLater(const Texture& texture) const {
    constexpr std::size_t Small = 2 << 20;
    return !waitsForPictures && !reloads_ && texture.NeedsLoading() && !texture.IsOpaque() && Uploaded() > Small;
}

void Gpu::Draw(const Painter& painter, const View& view, const GpuRenderTarget* target,
               const std::optional<Color>& background) {
    if (!target && !drawsScreen_) return;
    const Vec2 size = target ? Vec2(target->width, target->height) : Screen::Size();
    if (target) {
        target->Begin();
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glViewport(0, screenBottom, Screen::Width(), Screen::Height());
    }
    Clear(background);
    if (!target && background && screenBottom > 0) ClearRoom(screenBottom);
    if (painter.Batches().empty()) return;
    merger_.Merge(painter);
    FillBuffers(painter.Vertices(), merger_.Indices());

    const std::shared_ptr<Shader> defaultShader = Shader::Default();
    const Painter::Batch* last = nullptr;
    for (const Painter::Batch& batch : merger_.Batches()) {
        if (!target && batch.texture && CanAppearLater(*batch.texture)) continue;
        if (!last || batch.material != last->material) {
            Shader& shader = batch.material ? *batch.material->GetShader() : *defaultShader;
            shader.OnGpu().Use(view.Matrix(), batch.material ? &batch.material->Values() : nullptr, shader.shared);
        }
        if (!last || batch.texture != last->texture) Bind(batch.texture, 0);
        if (!last || batch.clip != last->clip) SetScissor(batch.clip, view, size, target ? 0 : screenBottom);
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.indexCount), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(batch.firstIndex * sizeof(std::uint32_t)));
        last = &batch;
    }
}

}  // namespace Engine
