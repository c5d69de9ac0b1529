#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Vectors.h"

namespace Qarn {

// Where units can walk in a level: a grid of cells, each with a value from 0 to 19. Cells of value 0 are open and all
// others are blocked, until a battle opens or closes the cells of a value. Outside the grid everything is blocked.
//
// This one has 3 x 2 cells of 64 x 48 units, row by row from the lowest:
//
//   collision_map 3 2 64 48 !!!!"#
//
// The characters for the values are !"#$%&'()*+,-./01234
//
// The queries are meant to be called often, and don't allocate. They are for the main thread only.
class CollisionMapLevelData {
    using Vec2 = Engine::Vec2;
    using IVec2 = Engine::IVec2;

public:
    CollisionMapLevelData() = default;
    // Logs an error if the sizes are wrong, and leaves the map empty. Unknown and missing characters are blocked.
    CollisionMapLevelData(const IVec2& dimensions, const Vec2& cellSize, std::string_view characters);

    bool IsEmpty() const { return dimensions_.x == 0; }

    // These open and close all cells that have one of the values.
    void OpenRegions(std::span<const std::int32_t> values) { SetBlocked(values, false); }
    void CloseRegions(std::span<const std::int32_t> values) { SetBlocked(values, true); }

    bool BlockedOrOutside(const Vec2& point) const;
    bool LineClearFrom(const Vec2& from, const Vec2& to) const;
    // Returns the number of an area of cells that touch each other and have the same value, or 0 outside the grid.
    std::uint16_t GetRegion(const Vec2& point) const { return regions_[IndexOf(CellAt(point))]; }

    // These move a blocked point to the middle of a near open cell. If there is none, or none within the range, they
    // return false and leave the point where it is.
    bool MakeValid(Vec2& point) const;
    bool MakeValidRange(Vec2& point, float range) const;

    // Finds a way around obstacles. Stores the points where it turns, without start and end. Returns false if there is
    // no way. The end itself may be blocked.
    bool GenerateWalkPath(const Vec2& start, const Vec2& end, std::vector<Vec2>& resultPath) const;

private:
    static constexpr std::uint8_t BORDER = 20;  // value of the cells around the grid

    void SetBlocked(std::span<const std::int32_t> values, bool blocked);
    void CalculateRegions();

    IVec2 CellAt(const Vec2& point) const;
    Vec2 CenterOf(const IVec2& cell) const { return (Vec2(cell) + 0.5f) * cellSize_; }
    // All cells outside the grid have the index of a cell of its border.
    std::int32_t IndexOf(const IVec2& cell) const;
    IVec2 CellOf(std::int32_t index) const { return IVec2(index % stride_, index / stride_) - 1; }

    bool IsLineClear(const IVec2& from, const IVec2& to) const;
    std::optional<IVec2> FindOpenCell(const IVec2& cell, std::int32_t maxDistance) const;
    bool FindRoute(std::int32_t start, std::int32_t end) const;
    void StraightenRoute() const;

    IVec2 dimensions_{0, 0};
    Vec2 cellSize_{1, 1};

    // The grid has a border of blocked cells, so that searches needn't check whether they leave it. An empty map
    // consists of its border.
    std::int32_t stride_ = 2;  // from a cell to the one above it
    std::vector<std::uint8_t> cells_ = std::vector<std::uint8_t>(4, BORDER);
    std::vector<std::uint8_t> blocked_ = std::vector<std::uint8_t>(4, true);
    std::vector<std::uint16_t> regions_ = std::vector<std::uint16_t>(4);

    // Memory of GenerateWalkPath
    struct WalkSearch {
        std::vector<std::uint8_t> cameBy;  // for each cell, the step to it
        std::vector<std::int32_t> frontier, diagonals;
        std::vector<std::int32_t> route;  // from start to end
    };
    mutable WalkSearch search_;
};

void ReadValue(RowReader& row, CollisionMapLevelData& map);

}  // namespace Qarn
