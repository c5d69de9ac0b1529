/*
 * Keeps a grid of open and blocked cells and answers questions about it: whether a point or a line
 * is clear, where an open cell is near, and which way leads from one point to another. The
 * constructor puts a frame of border cells around the grid, which stays blocked, so that searches
 * and lines stop there without checks of their bounds. For a path, FindRoute leaves a chain of
 * cells in search_.route, StraightenRoute shortens it in place, and GenerateWalkPath turns what
 * remains into points.
 */
#include "levels/geometry/CollisionMapLevelData.h"

#include <glm/common.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <utility>

#include "data/rowformat/RowReader.h"
#include "engine/base/Numbers.h"
#include "framework/Logging.h"
#include "shell/utils/Geometrics.h"
#include "shell/utils/MathUtils.h"

namespace Qarn {

using Brimwick::Logging;
using Engine::IVec2;
using Engine::Vec2;

namespace {

constexpr std::int32_t EMPTY = 0, IMPASSABLE = 1;  // values of cells
// The text of a map has one character for each cell: '!' is 0, so EMPTY, and the next character,
// '"', is 1, so IMPASSABLE.
constexpr char FIRST_CHARACTER = '!';
// CalculateRegions numbers the regions in 16 bits from 1 on, so 65535 cells are the most if each
// is a region of its own.
constexpr std::int32_t MAX_CELLS = std::numeric_limits<std::uint16_t>::max();  // each can be a region

}  // namespace

CollisionMapLevelData::CollisionMapLevelData(const IVec2& dimensions, const Vec2& cellSize,
                                             std::string_view characters) {
    const std::int64_t count = std::int64_t(dimensions.x) * dimensions.y;
    // The cell size is tested by a negated comparison so that NaN is refused, too. The map then
    // stays as its members are initialized.
    if (dimensions.x <= 0 || dimensions.y <= 0 || count > MAX_CELLS || !(cellSize.x >= 1 && cellSize.y >= 1)) {
        Logging::LogErrorFormat("A collision map can't have {0} x {1} cells of {2} x {3}", dimensions.x, dimensions.y,
                                cellSize.x, cellSize.y);
        return;
    }
    dimensions_ = dimensions;
    cellSize_ = cellSize;
    // One cell more on each side for the frame: a map of 3 x 2 cells has a stride of 5 and 20
    // cells in all.
    stride_ = dimensions.x + 2;
    cells_.assign(stride_ * (dimensions.y + 2), BORDER);

    std::int32_t unknown = 0;
    for (std::int32_t i = 0; i < count; ++i) {
        std::int32_t value = i < std::ssize(characters) ? characters[i] - FIRST_CHARACTER : -1;
        if (value < 0 || value >= BORDER) {
            value = IMPASSABLE;
            ++unknown;
        }
        cells_[IndexOf({i % dimensions.x, i / dimensions.x})] = static_cast<std::uint8_t>(value);
    }
    if (unknown > 0) Logging::LogErrorFormat("{0} cells of a collision map are missing or unknown", unknown);

    // All cells start blocked, the frame included, and then those with the value EMPTY are opened.
    blocked_.assign(cells_.size(), true);
    OpenRegions({{EMPTY}});
    CalculateRegions();
}

// Changes all cells that have one of the values. It passes over the border even if its value is
// among them, because the searches rely on a closed frame.
void CollisionMapLevelData::SetBlocked(std::span<const std::int32_t> values, bool blocked) {
    for (std::size_t i = 0; i < cells_.size(); ++i) {
        if (cells_[i] != BORDER && std::ranges::find(values, cells_[i]) != values.end()) blocked_[i] = blocked;
    }
}

// Fills one region after the other. A region is made of cells with the same value that touch at a
// side or a corner; whether they are blocked doesn't matter, so SetBlocked doesn't make the
// regions outdated.
void CollisionMapLevelData::CalculateRegions() {
    regions_.assign(cells_.size(), 0);
    std::uint16_t region = 0;
    std::vector<std::int32_t> area;
    for (std::int32_t start = 0; start < std::ssize(cells_); ++start) {
        if (cells_[start] == BORDER || regions_[start] != 0) continue;
        regions_[start] = ++region;
        area.assign(1, start);
        // The area grows while the loop runs, which is why it goes by index. Cells get their
        // region before they are added, so none is added twice.
        for (std::size_t i = 0; i < area.size(); ++i) {
            for (const std::int32_t middle : {area[i] - stride_, area[i], area[i] + stride_}) {
                for (const std::int32_t neighbour : {middle - 1, middle, middle + 1}) {
                    if (cells_[neighbour] != cells_[start] || regions_[neighbour] != 0) continue;
                    regions_[neighbour] = region;
                    area.push_back(neighbour);
                }
            }
        }
    }
}

IVec2 CollisionMapLevelData::CellAt(const Vec2& point) const {
    const Vec2 cell = point / cellSize_;
    return {Engine::ToInt(cell.x), Engine::ToInt(cell.y)};
}

// Cells outside the grid are moved onto the frame and so count as blocked. With 3 columns and a
// stride of 5, cell (0, 0) has index 6, and (9, 0) becomes (3, 0) with index 9.
std::int32_t CollisionMapLevelData::IndexOf(const IVec2& cell) const {
    return std::clamp(cell.x, -1, dimensions_.x) + 1 + (std::clamp(cell.y, -1, dimensions_.y) + 1) * stride_;
}

bool CollisionMapLevelData::BlockedOrOutside(const Vec2& point) const {
    // Unlike the other queries, this one takes the cell whose lower left corner is nearest.
    const Vec2 cell = point / cellSize_;
    return blocked_[IndexOf(
        {Engine::ToInt(cell.x + std::copysign(0.5f, cell.x)), Engine::ToInt(cell.y + std::copysign(0.5f, cell.y))})];
}

bool CollisionMapLevelData::LineClearFrom(const Vec2& from, const Vec2& to) const {
    return IsLineClear(CellAt(from), CellAt(to));
}

// Bresenham's algorithm: each step goes to the next cell on the axis along which the line is longer.
bool CollisionMapLevelData::IsLineClear(const IVec2& from, const IVec2& to) const {
    const IVec2 distance = glm::abs(to - from);
    const int major = distance.x >= distance.y ? 0 : 1, minor = 1 - major;
    // Walks toward the larger coordinate whichever end comes first, so that a line gives the same
    // answer in both directions.
    const bool isForward = from[major] <= to[major];
    const IVec2 &start = isForward ? from : to, &end = isForward ? to : from;

    const IVec2 strides(1, stride_);
    const std::int32_t minorStep = glm::sign(end[minor] - start[minor]) * strides[minor];
    // Starting at half spreads the sidesteps evenly. From (0, 0) to (4, 2) the error starts at 1,
    // and the line visits (0, 0), (1, 0), (2, 1), (3, 1) and (4, 2).
    std::int32_t index = IndexOf(start), error = distance[minor] / 2;
    for (std::int32_t i = 0; i <= distance[major]; ++i) {
        if (blocked_[index]) return false;
        index += strides[major];
        error += distance[minor];
        if (error > distance[major]) {
            index += minorStep;
            error -= distance[major];
        }
    }
    return true;
}

std::optional<IVec2> CollisionMapLevelData::FindOpenCell(const IVec2& cell, std::int32_t maxDistance) const {
    // Rings around the cell, each from the middle of its sides to the corners. The first is one that reaches the grid.
    const IVec2 distance = glm::max(-cell, cell - dimensions_ + 1);
    for (std::int32_t ring = std::max({1, distance.x, distance.y}); ring < maxDistance; ++ring) {
        for (std::int32_t i = 0; i <= ring; ++i) {
            for (const IVec2& offset : {IVec2(ring, i), IVec2(-ring, i), IVec2(ring, -i), IVec2(-ring, -i),
                                        IVec2(i, ring), IVec2(-i, ring), IVec2(i, -ring), IVec2(-i, -ring)}) {
                if (!blocked_[IndexOf(cell + offset)]) return cell + offset;
            }
        }
    }
    return std::nullopt;
}

// Moves the point to the center of an open cell nearby if its own is blocked. If none is found,
// the point stays as it is.
bool CollisionMapLevelData::MakeValid(Vec2& point) const {
    const IVec2 cell = CellAt(point);
    if (!blocked_[IndexOf(cell)]) return true;
    const int longSide = dimensions_.x > dimensions_.y ? 0 : 1;
    const std::int32_t distance = std::max(std::abs(cell[longSide]), std::abs(dimensions_[longSide] - cell[longSide]));
    const auto open = FindOpenCell(cell, distance);
    if (!open) return false;
    point = MathUtils::RoundfVector(CenterOf(*open));
    return true;
}

bool CollisionMapLevelData::MakeValidRange(Vec2& point, float range) const {
    const IVec2 cell = CellAt(point);
    if (!blocked_[IndexOf(cell)]) return true;
    const auto open = FindOpenCell(cell, Engine::ToInt(range / cellSize_.x));
    if (!open) return false;
    const Vec2 center = MathUtils::RoundfVector(CenterOf(*open));
    // Rings are square, so their corners are farther away than their sides: with square cells and
    // a range of 4 cells, a corner of ring 3 is about 4.2 cells away and is refused.
    if (Geometrics::AsqDist(center, point) >= range * range) return false;
    point = center;
    return true;
}

// The result has only the points between start and end, without these two. True with an empty path
// means that no detour is needed; false means that there is no route.
bool CollisionMapLevelData::GenerateWalkPath(const Vec2& start, const Vec2& end, std::vector<Vec2>& resultPath) const {
    resultPath.clear();
    if (IsEmpty()) return true;
    const auto nearestCell = [&](const Vec2& point) {
        // Clamps to the grid and not to the frame, because FindRoute looks at all neighbours of
        // the start, and those of a frame cell can lie outside the arrays.
        return IndexOf(glm::clamp(CellAt(point), IVec2(0), dimensions_ - 1));
    };
    const std::int32_t first = nearestCell(start), last = nearestCell(end);
    if (first == last) return true;
    if (!FindRoute(first, last)) return false;
    StraightenRoute();
    for (std::size_t i = 1; i + 1 < search_.route.size(); ++i) {
        resultPath.push_back(CenterOf(CellOf(search_.route[i])));
    }
    return true;
}

// A breadth-first search. Diagonal steps are as long as the others, but are tried after them.
bool CollisionMapLevelData::FindRoute(std::int32_t start, std::int32_t end) const {
    constexpr int STEPS = 8, STRAIGHT_STEPS = 4;
    const std::array<std::int32_t, STEPS> steps = {-1,           -stride_,     1,           stride_,
                                                   -stride_ - 1, -stride_ + 1, stride_ - 1, stride_ + 1};

    // A cell that isn't reached yet has 0 if it is open, or 1. The steps are numbered from 2 on.
    constexpr std::uint8_t FIRST_STEP = 2, START = FIRST_STEP + STEPS;
    // Copying the blocked cells lets a single test for 0 rule out both obstacles and cells already
    // reached.
    search_.cameBy = blocked_;
    // Room for all cells is enough, because a cell is marked when it is found and so enters a list
    // only once.
    search_.frontier.resize(blocked_.size());
    search_.diagonals.resize(blocked_.size());
    std::uint8_t* const cameBy = search_.cameBy.data();
    std::int32_t *const frontier = search_.frontier.data(), *const diagonals = search_.diagonals.data();
    std::int32_t count = 1, diagonalCount = 0, layerEnd = 1;
    frontier[0] = start;
    cameBy[start] = START;
    // This has to differ from the start, or it would wipe out its mark; GenerateWalkPath returns
    // earlier if both are the same.
    cameBy[end] = 0;  // it may be blocked

    for (std::int32_t i = 0; i < count;) {
        const std::int32_t cell = frontier[i];
        for (int step = 0; step < STEPS; ++step) {
            const std::int32_t next = cell + steps[step];
            if (cameBy[next] != 0) continue;
            cameBy[next] = static_cast<std::uint8_t>(FIRST_STEP + step);
            if (step < STRAIGHT_STEPS) {
                frontier[count++] = next;
            } else {
                diagonals[diagonalCount++] = next;
            }
        }
        if (cameBy[end] != 0) {
            std::vector<std::int32_t>& route = search_.route;
            // The end was reached from this very cell, as the test follows each one. The rest is
            // traced back by undoing the step that led to each cell.
            route.assign({end, cell});
            while (route.back() != start) route.push_back(route.back() - steps[cameBy[route.back()] - FIRST_STEP]);
            std::ranges::reverse(route);
            return true;
        }
        if (++i < layerEnd) continue;
        // Diagonal finds wait until their layer is done. From a start in the open, the straight
        // steps fill places 1 to 4 and the diagonal ones 5 to 8, so the next layer ends at 9.
        std::copy_n(diagonals, diagonalCount, frontier + count);
        layerEnd = count += std::exchange(diagonalCount, 0);
    }
    return false;
}

// Removes each cell that one can leave out without walking into an obstacle.
void CollisionMapLevelData::StraightenRoute() const {
    std::vector<std::int32_t>& route = search_.route;
    // Repeats until a pass removes nothing, since the cells that are gone may make other lines
    // possible.
    for (std::size_t size = 0; route.size() != size;) {
        size = route.size();
        std::size_t kept = 1;
        for (std::size_t i = 2; i < size; ++i) {
            // If the line from the last kept cell to this one is blocked, the cell before this one
            // is needed. With A, B, C, D where A sees C but not D, the route becomes A, C, D.
            // Writing in place works because kept stays behind i.
            if (!IsLineClear(CellOf(route[kept - 1]), CellOf(route[i]))) route[kept++] = route[i - 1];
        }
        route[kept++] = route.back();
        route.resize(kept);
    }
}

void ReadValue(RowReader& row, CollisionMapLevelData& map) {
    // Read in statements of their own, since the order in which function arguments are evaluated
    // isn't fixed.
    const std::int32_t width = row.Int(), height = row.Int();
    const Vec2 cellSize = row.Vector2();
    map = CollisionMapLevelData({width, height}, cellSize, row.Word());
}

}  // namespace Qarn
