/*
 * Gathers vertices and indices in two growing arrays and records which index ranges can be drawn
 * together. Quads and Triangles first add indices, which start or extend a batch, and then hand
 * out vertices for the caller to fill. Because those are filled later, clipped batches can only be
 * tested for visibility in PopClip.
 */
#include "engine/draw/Painter.h"

#include <algorithm>

#include "engine/draw/gpu/Material.h"

namespace Engine {

namespace {

// Growing may move the elements, which makes pointers from earlier calls invalid. Reused elements
// still have their old values, so callers must set each one.
template <class T>
T* Extend(std::vector<T>& items, std::size_t& used, std::size_t count) {
    const std::size_t first = used;
    used += count;
    if (used > items.size()) items.resize(std::max(used, items.size() * 2));
    return items.data() + first;
}

}  // namespace

Vertex* Painter::Quads(int count, const Texture* texture, const Material* material) {
    auto corner = static_cast<std::uint32_t>(vertexCount_);
    std::uint32_t* index = AddIndices(count * std::size_t{6}, texture, material);
    for (int i = 0; i < count; ++i, corner += 4) {
        // Two triangles share the diagonal from lower left to upper right. The second quad of a
        // painter gets 4, 5, 6 and 4, 6, 7.
        for (std::uint32_t offset : {0, 1, 2, 0, 2, 3}) *index++ = corner + offset;
    }
    return AddVertices(count * std::size_t{4});
}

Vertex* Painter::Triangles(int vertexCount, std::span<const std::uint32_t> indices, const Texture* texture,
                           const Material* material) {
    const auto first = static_cast<std::uint32_t>(vertexCount_);
    std::uint32_t* index = AddIndices(indices.size(), texture, material);
    for (std::uint32_t offset : indices) *index++ = first + offset;
    return AddVertices(vertexCount);
}

Vertex* Painter::AddVertices(std::size_t count) { return Extend(vertices_, vertexCount_, count); }

std::uint32_t* Painter::AddIndices(std::size_t count, const Texture* texture, const Material* material) {
    if (count == 0) return nullptr;
    if (material && material->MainTexture()) texture = material->MainTexture().get();
    const auto clip = clips_.empty() ? std::nullopt : std::optional(clips_.back());
    const Batch batch{texture, material, clip, indexCount_, 0};
    // Besides having the same state, the last batch must end where the new indices begin. PopClip
    // can drop batches but leaves their indices, and a batch can't span that gap.
    const bool continues = !batches_.empty() && batches_.back().HasSameState(batch) &&
                           batches_.back().firstIndex + batches_.back().indexCount == indexCount_;
    if (!continues) batches_.push_back(batch);
    batches_.back().indexCount += count;
    return Extend(indices_, indexCount_, count);
}

void Painter::PushClip(const Rect& area) {
    clips_.push_back(clips_.empty() ? area : clips_.back().Intersection(area));
    firstClipped_.push_back(batches_.size());
}

void Painter::PopClip() {
    // Batches from here on were made under a clip, so IsOutside can read theirs without a check.
    const auto first = batches_.begin() + static_cast<std::ptrdiff_t>(firstClipped_.back());
    batches_.erase(std::remove_if(first, batches_.end(), [this](const Batch& batch) { return IsOutside(batch); }),
                   batches_.end());
    clips_.pop_back();
    firstClipped_.pop_back();
}

bool Painter::IsOutside(const Batch& batch) const {
    const Rect& clip = *batch.clip;
    // A batch is outside if all its corners lie beyond the same side. One with corners beyond
    // different sides is kept, since its triangles may still cross the clip.
    bool left = true, right = true, below = true, above = true;
    for (std::size_t i = 0; i < batch.indexCount && (left || right || below || above); ++i) {
        const Vec2& corner = vertices_[indices_[batch.firstIndex + i]].position;
        left &= corner.x < clip.min.x;
        right &= corner.x > clip.max.x;
        below &= corner.y < clip.min.y;
        above &= corner.y > clip.max.y;
    }
    return left || right || below || above;
}

void Painter::Fade(std::size_t firstVertex, float opacity) {
    if (opacity >= 1) return;
    const Color32 fade = ToColor32({1, 1, 1, opacity});
    for (std::size_t i = firstVertex; i < vertexCount_; ++i) vertices_[i].color = vertices_[i].color * fade;
}

// The arrays keep their size for reuse. Layers, fade layer and cover are reset too, so they have
// to be set after this call.
void Painter::Clear() {
    vertexCount_ = indexCount_ = 0;
    batches_.clear();
    clips_.clear();
    firstClipped_.clear();
    layers_ = {};
    fadeLayer_ = nullptr;
    cover_ = nullptr;
}

}  // namespace Engine
