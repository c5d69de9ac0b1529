/*
 * Keeps a byte of flags for each corner of a grid and clears corners around given points.
 * ClearPoint clears them at once or only marks them; UpdateTick then lets MunchEdges take a bite
 * at intervals and reports whether the clouds must be drawn anew.
 */
#include "screens/worldmap/CloudsController.h"

#include <utility>

#include "shell/utils/Geometrics.h"

namespace Qarn {

void CloudsController::Init(const Engine::Rect& area, const Vec2& cellSize) {
    cellSize_ = cellSize;
    // With cells of 10, an area from -5 to 25 gives first -1 and last 3, so five corners from -10
    // to 30.
    const IVec2 first = glm::floor(area.min / cellSize), last = glm::ceil(area.max / cellSize);
    origin_ = Vec2(first) * cellSize;
    corners_ = last - first + 1;
    bits_.assign(static_cast<std::size_t>(corners_.x * corners_.y), FILL);
    munchInProgress_ = false;
    hasChanged_ = true;
}

void CloudsController::ClearPoint(const Vec2& point, float radius, bool animate) {
    for (int y = 0; y < corners_.y; ++y) {
        for (int x = 0; x < corners_.x; ++x) {
            if (Geometrics::AsqDist(CornerOf({x, y}), point) >= radius * radius) continue;
            std::uint8_t& bits = At(x, y);
            bits = animate ? bits | MUNCH_REQUEST : 0;
        }
    }
    munchInProgress_ |= animate;
    hasChanged_ |= !animate;
}

bool CloudsController::UpdateTick(float dt) {
    munchTimer_ -= dt;
    if (munchInProgress_ && munchTimer_ <= 0) {
        munchTimer_ = MUNCH_ANIMATE_TIMER;
        MunchEdges();
    }
    return std::exchange(hasChanged_, false);
}

// Clears the corners at the edge of the clouds. If all that are to be cleared are inside, it clears them at once.
void CloudsController::MunchEdges() {
    bool isAnyAtEdge = false;
    munchInProgress_ = false;
    for (int y = 0; y < corners_.y; ++y) {
        for (int x = 0; x < corners_.x; ++x) {
            std::uint8_t& bits = At(x, y);
            if (!(bits & MUNCH_REQUEST)) continue;
            if (!(bits & FILL)) {
                bits = 0;
                continue;
            }
            munchInProgress_ = true;
            if (!IsAtEdge(x, y)) continue;
            // Corners are only marked during the scan. Clearing them here would put their
            // neighbours at the edge, and one pass could eat a whole row.
            bits |= MUNCH_CONFIRM;
            isAnyAtEdge = true;
        }
    }
    if (!munchInProgress_) return;
    const int eaten = isAnyAtEdge ? MUNCH_CONFIRM : MUNCH_REQUEST;
    for (std::uint8_t& bits : bits_) {
        if (bits & eaten) bits = 0;
    }
    hasChanged_ = true;
}

bool CloudsController::IsAtEdge(int x, int y) const {
    const auto isClear = [this](int x, int y) {
        // Places outside of the grid don't count as clear, so clouds aren't eaten from its border.
        return x >= 0 && y >= 0 && x < corners_.x && y < corners_.y && !(At(x, y) & FILL);
    };
    return isClear(x - 1, y) || isClear(x + 1, y) || isClear(x, y - 1) || isClear(x, y + 1);
}

int CloudsController::ShapeOf(const IVec2& cell) const {
    const auto [x, y] = std::pair(cell.x, cell.y);
    // FILL is 1, so each term is 0 or its weight: clouds at both left corners give 3.
    return (At(x, y) & FILL) * 1 + (At(x, y + 1) & FILL) * 2 + (At(x + 1, y) & FILL) * 4 +
           (At(x + 1, y + 1) & FILL) * 8;
}

}  // namespace Qarn
