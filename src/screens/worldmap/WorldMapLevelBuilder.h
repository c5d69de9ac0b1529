#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "levels/scene/BaseLevelBuilder.h"

namespace Qarn {

class MapEdgeView;
class MapNodeView;
class WorldMapData;
class WorldMapLocationHolder;
class WorldProgress;

// Shows a world map, and finds its nodes.
class WorldMapLevelBuilder final : public BaseLevelBuilder {
    using Vec2 = Engine::Vec2;

public:
    static constexpr float SCALE_LOD = 0.6f;  // nodes and roads are shown at this scale of the map or a larger one

    using BaseLevelBuilder::BaseLevelBuilder;

    // Creates the land, and views of all nodes and roads. Roads are hidden.
    void RenderLevel(const WorldMapData& map, WorldMapLocationHolder& holder, LevelController& controller);

    // Both in the order of the map's file.
    const std::vector<MapNodeView*>& MapNodes() const { return mapNodes_; }
    const std::vector<MapEdgeView*>& MapEdges() const { return mapEdges_; }
    MapNodeView* GetMapNodeByTag(std::int32_t tag) const;

    // To be called when the height of the view has changed, compared to the usual one.
    void HandleMapZoomed(float zoom);
    // These return the node that a tap at this point chooses, by its medal or by scenery with its tag. Null if there is
    // none, if the player hasn't reached it, or if the nodes are faded out.
    MapNodeView* NodeTest(const Vec2& point) const;
    MapNodeView* TappableTest(const Vec2& point) const;

    // The area of all nodes that are shown.
    std::optional<Engine::Rect> GetMapNodesBounds() const;
    // Returns the first battle that the player can play and hasn't won, or null. Can stop at the first node without a
    // battle.
    MapNodeView* GetFirstUnpassedNode(const WorldProgress& progress, bool stopByNonLevelOrRaidNode) const;

private:
    WorldMapLocationHolder* holder_ = nullptr;
    const LevelController* controller_ = nullptr;
    std::vector<MapNodeView*> mapNodes_;
    std::vector<MapEdgeView*> mapEdges_;
};

}  // namespace Qarn
