#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Rect.h"
#include "engine/draw/LayerMask.h"

namespace Engine {

class FadeLayer;
class Material;
class Renderer;
class Texture;

// A vertex as it is sent to the GPU.
struct Vertex {
    Vec2 position;  // in the world
    Vec2 uv;
    Color32 color;  // alpha isn't premultiplied
};

// Sets the four vertices of a rectangle, for Painter::Quads. Rectangles that share an edge get exactly the same
// corners, so that no gap is visible between them.
inline void SetQuad(Vertex* corners, const Mat3x2& toWorld, const Rect& area, const Rect& uvs, Color32 color) {
    const Vec2 left = toWorld[0] * area.min.x, right = toWorld[0] * area.max.x;
    const Vec2 bottom = toWorld[2] + toWorld[1] * area.min.y, top = toWorld[2] + toWorld[1] * area.max.y;
    corners[0] = {bottom + left, uvs.min, color};
    corners[1] = {top + left, {uvs.min.x, uvs.max.y}, color};
    corners[2] = {top + right, uvs.max, color};
    corners[3] = {bottom + right, {uvs.max.x, uvs.min.y}, color};
}

// Collects triangles from renderers in drawing order, and combines neighbours with the same texture and material into
// batches. Works without a display. Reuse one painter to avoid allocations.
class Painter {
public:
    // Adds quads, and returns their vertices for the caller to set before the next call. Each has four: lower left,
    // upper left, upper right, lower right. Without a texture the quads have only the colours of their vertices.
    Vertex* Quads(int count, const Texture* texture, const Material* material = nullptr);
    // Adds vertices for the caller to set, and the triangles that they form.
    Vertex* Triangles(int vertexCount, std::span<const std::uint32_t> indices, const Texture* texture,
                      const Material* material = nullptr);

    // Clips everything that is drawn until PopClip at a rectangle in world space. Nested clips are intersected. Batches
    // that lie outside are dropped, and their textures don't have to be on the GPU.
    void PushClip(const Rect& area);
    void PopClip();

    std::size_t VertexCount() const { return vertexCount_; }
    // Makes all vertices from the given index on more transparent.
    void Fade(std::size_t firstVertex, float opacity);

    // Only objects in these layers are drawn.
    LayerMask Layers() const { return layers_; }
    void SetLayers(LayerMask layers) { layers_ = layers; }

    // Where objects are composed before they fade; null if they don't have to be.
    FadeLayer* GetFadeLayer() const { return fadeLayer_; }
    void SetFadeLayer(FadeLayer* layer) { fadeLayer_ = layer; }

    // The renderer that covers all that is drawn before it; null when it was reached. Those before it don't have to
    // draw.
    const Renderer* Cover() const { return cover_; }
    void SetCover(const Renderer* cover) { cover_ = cover; }

    void Clear();

    // The result.

    // Triangles that can be drawn with one call.
    struct Batch {
        const Texture* texture;
        const Material* material;
        std::optional<Rect> clip;
        std::size_t firstIndex, indexCount;

        bool HasSameState(const Batch& other) const {
            return texture == other.texture && material == other.material && clip == other.clip;
        }
    };
    const std::vector<Batch>& Batches() const { return batches_; }
    std::span<const Vertex> Vertices() const { return {vertices_.data(), vertexCount_}; }
    std::span<const std::uint32_t> Indices() const { return {indices_.data(), indexCount_}; }

private:
    Vertex* AddVertices(std::size_t count);
    std::uint32_t* AddIndices(std::size_t count, const Texture* texture, const Material* material);
    bool IsOutside(const Batch& batch) const;

    // These never shrink; the counts say how many elements are in use.
    std::vector<Vertex> vertices_;
    std::vector<std::uint32_t> indices_;
    std::size_t vertexCount_ = 0;
    std::size_t indexCount_ = 0;
    std::vector<Batch> batches_;
    std::vector<Rect> clips_;
    std::vector<std::size_t> firstClipped_;  // for each clip, the first batch that it may have
    LayerMask layers_;
    FadeLayer* fadeLayer_ = nullptr;
    const Renderer* cover_ = nullptr;
};

}  // namespace Engine
