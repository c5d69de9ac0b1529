#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Rect.h"
#include "engine/draw/Painter.h"

namespace Engine {

// Joins batches that look alike across others that they don't touch, because each change of looks costs the graphics
// chip more than many triangles. The picture stays the same.
class BatchJoiner {
public:
    void Join(const Painter& painter);

    const std::vector<Painter::Batch>& Batches() const { return batches_; }
    const std::vector<std::uint32_t>& Indices() const { return indices_; }

private:
    // One of the painter's batches, and the one that is drawn together with it and after it.
    struct Piece {
        Rect area;
        int next = None;
    };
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
