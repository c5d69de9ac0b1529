#pragma once

#include <cstdint>
#include <vector>

namespace Qarn {

class WorldMapData;
class WorldProgress;
struct MapEdgeData;
struct MapNodeData;

// What has opened on a world map since the player saw it last.
struct WorldMapReveal {
    struct Road {
        const MapEdgeData* edge = nullptr;
        bool isStartNodePassed = false;  // the way to the target goes from the first node to the second
        const MapNodeData* target = nullptr;
        bool isTargetNew = false;  // the player hasn't seen it before
    };

    // Whether the player has seen the road.
    static bool IsKnown(const MapEdgeData& edge, const WorldProgress& progress);

    // Brings the progress up to date with the battles that the player has won, and returns the roads that open, in the
    // order in which they are shown. The progress has all of it at once, however long it takes to show it.
    static std::vector<Road> Open(const WorldMapData& map, WorldProgress& progress);
};

}  // namespace Qarn
