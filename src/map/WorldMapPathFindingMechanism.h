#pragma once

#include <cstdint>
#include <vector>

#include "map/ZothgridTree.h"

namespace Qarn {

class WorldMapData;
class WorldProgress;

// Finds ways along the roads of a world map. Nodes are named by their tags.
class WorldMapPathFindingMechanism {
public:
    // Returns all ways from one node to another that visit no node twice. If there is none, the tree has no children.
    // The time grows with their number, which is small on maps with few loops.
    static ZothgridTree<std::int32_t> GetPathFromData(const WorldMapData& map, std::int32_t start,
                                                      std::int32_t destination);

    // Returns which part of the battles between two nodes the player has won, from 0 to 1, on the way where it is the
    // largest. -1 if there is no way with a battle. `ignoreFirst` leaves out the start.
    static float CalculateMilestoneProgressRatio(const WorldMapData& map, const WorldProgress& progress,
                                                 std::int32_t start, std::int32_t target, bool ignoreFirst);
};

}  // namespace Qarn
