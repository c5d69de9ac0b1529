#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Rect.h"
#include "engine/draw/Painter.h"

namespace Engine {

// Merges batches with the same texture and material, even if there are others between them, as long as these don't
// overlap. This saves draw calls, and the picture stays the same.
class BatchMerger {
public:
    void Merge(const Painter& painter);

    const std::vector<Painter::Batch>& Batches() const { return batches_; }
    const std::vector<std::uint32_t>& Indices() const { return indices_; }

private:
    // One of the painter's batches, and the index of the next one in the same group.
    struct Piece {
        Rect area;
        int next = None;
    };
    // Batches to merge, as a linked list of pieces.
    struct Group {
        int first, last;
    };
    static constexpr int None = -1;

    Group* FindGroup(const Painter& painter, int piece);
    void Write(const Painter& painter, const Group& group);

    std::vector<Piece> pieces_;
    std::vector<Group> groups_;
    std::vector<Painter::Batch> batches_;
    std::vector<std::uint32_t> indices_;
};

}  // namespace Engine
