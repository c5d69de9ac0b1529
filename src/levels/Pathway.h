#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "engine/base/Vectors.h"

namespace Qarn {

struct PathNode {
    std::int32_t index = 0;  // of the walk graph's node that it stands on
    Engine::Vec2 point{0, 0};
    Engine::Vec2 uv{0, 0};  // the direction of the path there, one unit long
};

// A way for units through a level, from node to node.
class Pathway {
public:
    const std::vector<PathNode>& PathNodes() const { return pathNodes_; }
    void SetPathNodes(std::vector<PathNode> nodes) { pathNodes_ = std::move(nodes); }

private:
    std::vector<PathNode> pathNodes_;
};

}  // namespace Qarn
