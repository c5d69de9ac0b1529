#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Vectors.h"
#include "levels/geometry/BezierConfig.h"

namespace Qarn {

// A node of a pathway, and the segment from it to the next node.
struct PathNode {
    std::int32_t index = 0;       // of the node in the walk graph
    Engine::Vec2 point{0, 0};     // position
    float weight = 1;             // factor of the speed of units on the segment
    bool projectileSafe = false;  // units on the segment can't be shot
    bool tight = false;           // units stay close to the middle of the pathway here

    // --- Computed by Pathway
    Engine::Vec2 uv{0, 0};           // direction of the pathway at the node, as a vector of length 1
    float length = 0;                // of the segment, in a straight line
    float nodeDistance = 0;          // from the node to the end of the pathway
    BezierConfig bezierConfig = {};  // the curve on which units walk the segment
};

// A route of units through a level. Distances along it are measured in straight lines from node to node. The queries
// are meant to be called often, and don't allocate.
class Pathway {
    using Vec2 = Engine::Vec2;

public:
    static constexpr std::int32_t NO_LOOP = std::numeric_limits<std::int32_t>::max();

    // Throws if there are less than two nodes. Units that come to the end of a loop continue at the node
    // `loopNodeIndex`, which has the same position.
    explicit Pathway(std::vector<PathNode> nodes, std::string name = "", std::int32_t loopNodeIndex = NO_LOOP);

    const std::string& Name() const { return name_; }  // as in the level's file: "3_7*_12"
    const std::vector<PathNode>& PathNodes() const { return pathNodes_; }
    float TotalLength() const { return pathNodes_.front().nodeDistance; }
    bool Loops() const { return loopNodeIndex_ < std::ssize(pathNodes_); }
    std::int32_t LoopNodeIndex() const { return loopNodeIndex_; }
    // Whether units can't walk the pathway, because a node is disabled.
    bool Discontinuous() const { return discontinuous_; }
    void SetDiscontinuous(bool discontinuous) { discontinuous_ = discontinuous; }
    // Returns the index of the last node in the walk graph.
    std::int32_t GetEndPathNodeIndex() const { return pathNodes_.back().index; }

    // --- Where the pathway is nearest to a point

    struct PointTestResult {
        float sqDistanceFromPath = std::numeric_limits<float>::max();
        float distanceToEndOfPath = std::numeric_limits<float>::max();
    };
    PointTestResult PointTest(const Vec2& point) const;
    float DistanceAtPoint(const Vec2& point) const { return PointTest(point).distanceToEndOfPath; }

    struct Distance {
        float distance = 0;
        std::int32_t index = 0;  // of the node where the nearest segment starts
    };
    Distance GetDistance(const Vec2& point) const;
    std::int32_t GetNearestIndex(const Vec2& point) const { return FindNearestSegment(point).first; }

    struct NearestVector {
        Vec2 point{0, 0};
        Vec2 vector{0, 0};  // the nearest segment, from its end to its start
    };
    NearestVector GetNearestVector(const Vec2& point) const;

    // --- At a distance from the end. Beyond the pathway, this is its start or its end.

    struct Position {
        std::int32_t index = 0;
        float coefficient = 0;  // 0 at the node with this index, 1 at the next node
    };
    Position GetPathNodeCoefficientAtDistance(float distance) const;
    Vec2 PointAtDistance(float distance) const;

private:
    // Returns the index of the nearest segment, and the squared distance from it.
    std::pair<std::int32_t, float> FindNearestSegment(const Vec2& point) const;

    std::vector<PathNode> pathNodes_;
    std::string name_;
    std::int32_t loopNodeIndex_;
    bool discontinuous_ = false;
};

// Returns the nearest pathway that isn't discontinuous, or null if there is none.
const Pathway* GetNearestContinuousPath(std::span<const std::shared_ptr<const Pathway>> pathways,
                                        const Engine::Vec2& point);

}  // namespace Qarn
