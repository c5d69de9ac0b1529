#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Rect.h"

namespace Qarn {

// Which parts of a world map are under clouds. They are kept for the corners of a grid; the four corners of a cell
// decide which cloud it shows. Clouds disappear at once, or are eaten from their edge inwards.
class CloudsController {
    using Vec2 = Engine::Vec2;
    using IVec2 = Engine::IVec2;

public:
    static constexpr int FILL_CLOUD_TEXTURE_INDEX = 15;  // the shape of a cell that is full of clouds
    static constexpr float MUNCH_ANIMATE_TIMER = 0.05f;  // seconds from one bite to the next

    // Covers an area with clouds. It grows to whole cells.
    void Init(const Engine::Rect& area, const Vec2& cellSize);
    // Clears the clouds around a point. The map is seen at an angle, so that the cleared area is wider than high.
    void ClearPoint(const Vec2& point, float radius, bool animate);
    // Returns whether clouds have disappeared since the last call.
    bool UpdateTick(float dt);

    IVec2 Cells() const { return corners_ - 1; }
    // The sum of the corners that are under clouds: 1 lower left, 2 upper left, 4 lower right, 8 upper right.
    int ShapeOf(const IVec2& cell) const;
    Vec2 CornerOf(const IVec2& cell) const { return origin_ + Vec2(cell) * cellSize_; }
    const Vec2& CellSize() const { return cellSize_; }

private:
    enum CloudMeshVertexBit : std::uint8_t {
        FILL = 1,           // under clouds
        MUNCH_REQUEST = 2,  // to be cleared
        MUNCH_CONFIRM = 4,  // at the edge of the clouds, so that it is cleared next
    };

    std::uint8_t& At(int x, int y) { return bits_[static_cast<std::size_t>(y * corners_.x + x)]; }
    std::uint8_t At(int x, int y) const { return bits_[static_cast<std::size_t>(y * corners_.x + x)]; }
    void MunchEdges();
    bool IsAtEdge(int x, int y) const;

    Vec2 origin_{0, 0}, cellSize_{1, 1};
    IVec2 corners_{1, 1};
    std::vector<std::uint8_t> bits_;  // of each corner, row by row
    bool munchInProgress_ = false, hasChanged_ = false;
    float munchTimer_ = 0;
};

}  // namespace Qarn
