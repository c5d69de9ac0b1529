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

class Material;
class Texture;

struct Vertex {
    Vec2 position;  // in the world
    Vec2 uv;
    Color32 color;  // not multiplied by its alpha
};

// The four vertices of a rectangle, for Painter::Quads. The matrix leads from the rectangle's space to the world.
// What lies side by side gets exactly the same corners, so that no gap can be seen between.
inline void SetQuad(Vertex* corners, const Mat3x2& toWorld, const Rect& area, const Rect& uvs, Color32 color) {
    const Vec2 left = toWorld[0] * area.min.x, right = toWorld[0] * area.max.x;
    const Vec2 bottom = toWorld[2] + toWorld[1] * area.min.y, top = toWorld[2] + toWorld[1] * area.max.y;
    corners[0] = {bottom + left, uvs.min, color};
    corners[1] = {top + left, {uvs.min.x, uvs.max.y}, color};
    corners[2] = {top + right, uvs.max, color};
    corners[3] = {bottom + right, {uvs.max.x, uvs.min.y}, color};
}

// Takes what renderers draw, in their order, and joins what can be drawn in one go. Needs no display, and keeps its
// memory from one use to the next.
class Painter {
public:
    // Room for so many quads, each of four vertices: lower left, upper left, upper right, lower right.
    // To be filled before the next call. Without a texture the quads are plain white, times their colours.
    Vertex* Quads(int count, const Texture* texture, const Material* material = nullptr);
    // Room for vertices, and the triangles that they form.
    Vertex* Triangles(int vertexCount, std::span<const std::uint32_t> indices, const Texture* texture,
                      const Material* material = nullptr);

    // Cuts off what is drawn from now on outside an area of the world; areas narrow each other.
    void PushClip(const Rect& area);
    void PopClip();

    // Makes all that was drawn since a certain moment more transparent.
    std::size_t Now() const { return vertexCount_; }
    void Fade(std::size_t since, float opacity);

    // Whose objects are drawn.
    LayerMask Layers() const { return layers_; }
    void SetLayers(LayerMask layers) { layers_ = layers; }

    void Clear();

    // --- What was drawn

    // Triangles that follow each other and look alike in all but their vertices.
    struct Batch {
        const Texture* texture;
        const Material* material;
        std::optional<Rect> clip;
        std::size_t firstIndex, indexCount;

        bool LooksLike(const Batch& other) const {
            return texture == other.texture && material == other.material && clip == other.clip;
        }
    };
    const std::vector<Batch>& Batches() const { return batches_; }
    std::span<const Vertex> Vertices() const { return {vertices_.data(), vertexCount_}; }
    std::span<const std::uint32_t> Indices() const { return {indices_.data(), indexCount_}; }

private:
    Vertex* AddVertices(std::size_t count);
    std::uint32_t* AddIndices(std::size_t count, const Texture* texture, const Material* material);

    // Both only ever grow; the counts say how much is in use.
    std::vector<Vertex> vertices_;
    std::vector<std::uint32_t> indices_;
    std::size_t vertexCount_ = 0;
    std::size_t indexCount_ = 0;
    std::vector<Batch> batches_;
    std::vector<Rect> clips_;
    LayerMask layers_;
};

}  // namespace Engine
