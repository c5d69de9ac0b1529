/*
 * Reorders a painter's batches so that those with the same state become one. Merge gives each
 * batch a bounding rectangle and appends it to a fitting group or starts a new one, then Write
 * copies the indices of each group in a row. The vertices stay where they are.
 */
#include "engine/draw/gpu/BatchMerger.h"

namespace Engine {

namespace {

constexpr int MaxComparisons = 100;  // for each batch; more would take longer than they save

// Needs at least one index. The rectangle can be larger than the triangles, which may prevent a
// merge but doesn't cause a wrong one.
Rect AreaOf(std::span<const std::uint32_t> indices, std::span<const Vertex> vertices) {
    Rect area{vertices[indices[0]].position, vertices[indices[0]].position};
    for (std::uint32_t index : indices) {
        area.min = glm::min(area.min, vertices[index].position);
        area.max = glm::max(area.max, vertices[index].position);
    }
    return area;
}

// Areas that only share an edge don't overlap: one that ends at x = 10 and one that starts there
// can change their order.
bool Overlap(const Rect& a, const Rect& b) {
    return a.min.x < b.max.x && b.min.x < a.max.x && a.min.y < b.max.y && b.min.y < a.max.y;
}

}  // namespace

void BatchMerger::Merge(const Painter& painter) {
    pieces_.clear();
    groups_.clear();
    for (const Painter::Batch& batch : painter.Batches()) {
        const int piece = static_cast<int>(pieces_.size());
        pieces_.push_back({AreaOf(painter.Indices().subspan(batch.firstIndex, batch.indexCount), painter.Vertices())});
        if (Group* group = FindGroup(painter, piece)) {
            pieces_[group->last].next = piece;
            group->last = piece;
        } else {
            groups_.push_back({piece, piece});
        }
    }
    batches_.clear();
    indices_.clear();
    for (const Group& group : groups_) Write(painter, group);
}

// The last group with the same texture and material, unless a later group overlaps the piece.
BatchMerger::Group* BatchMerger::FindGroup(const Painter& painter, int piece) {
    int comparisons = 0;
    for (auto group = groups_.rbegin(); group != groups_.rend(); ++group) {
        // Tested before this group's own areas, because the piece is drawn after them anyway. With
        // groups A and B, a piece that looks like A must miss all of B, since it moves in front of
        // B.
        if (painter.Batches()[group->first].HasSameState(painter.Batches()[piece])) return &*group;
        for (int other = group->first; other != None; other = pieces_[other].next) {
            if (++comparisons > MaxComparisons || Overlap(pieces_[other].area, pieces_[piece].area)) return nullptr;
        }
    }
    return nullptr;
}

void BatchMerger::Write(const Painter& painter, const Group& group) {
    Painter::Batch joined = painter.Batches()[group.first];
    // Counts in the new list of indices, not in the painter's.
    joined.firstIndex = indices_.size();
    for (int piece = group.first; piece != None; piece = pieces_[piece].next) {
        const Painter::Batch& batch = painter.Batches()[piece];
        const auto indices = painter.Indices().subspan(batch.firstIndex, batch.indexCount);
        indices_.insert(indices_.end(), indices.begin(), indices.end());
    }
    joined.indexCount = indices_.size() - joined.firstIndex;
    batches_.push_back(joined);
}

}  // namespace Engine
