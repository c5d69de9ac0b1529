#include "screens/worldmap/WorldMapLevelBuilder.h"

#include <algorithm>

#include "combat/BattleNumbers.h"
#include "engine/scene/SceneObject.h"
#include "levels/LevelAssetContainer.h"
#include "map/WorldMapData.h"
#include "save/progress/WorldProgress.h"
#include "screens/worldmap/MapEdgeView.h"
#include "screens/worldmap/MapNodeView.h"
#include "screens/worldmap/WorldMapLocationHolder.h"

namespace Qarn {

using Engine::Rect;

void WorldMapLevelBuilder::RenderLevel(const WorldMapData& map, WorldMapLocationHolder& holder,
                                       LevelController& controller) {
    holder_ = &holder;
    controller_ = &controller;
    mapNodes_.clear();
    mapEdges_.clear();
    RenderItems({.sheets = map.Sheets(), .items = map.Items()}, holder, controller);
    controller.battlefield = Constants::UnscaledBattlefield;
    for (const MapEdgeData& edge : map.MapEdges()) {
        MapEdgeView& view = Instantiate(Assets().MapEdgePrefab(), &holder.MapEdgesParent());
        view.Init(edge);
        view.Object().SetActive(false);
        mapEdges_.push_back(&view);
    }
    for (const MapNodeData& node : map.MapNodes()) {
        MapNodeView& view = Instantiate(Assets().MapNodePrefab(), &holder.MapNodesParent());
        view.SetMapNodeData(node);
        mapNodes_.push_back(&view);
    }
    holder.ShowNodes(true);
}

MapNodeView* WorldMapLevelBuilder::GetMapNodeByTag(std::int32_t tag) const {
    const auto view = std::ranges::find(mapNodes_, tag, &MapNodeView::tag);
    return view == mapNodes_.end() ? nullptr : *view;
}

void WorldMapLevelBuilder::HandleMapZoomed(float zoom) { holder_->ShowNodes(1 / zoom >= SCALE_LOD); }

static bool CanBeChosen(const MapNodeView& view) { return view.Object().IsActive() && view.MapNodeData().HasBattle(); }

MapNodeView* WorldMapLevelBuilder::NodeTest(const Vec2& point) const {
    if (!holder_->AreNodesShown()) return nullptr;
    for (MapNodeView* view : mapNodes_) {
        if (CanBeChosen(*view) && view->DefaultScaleBounds().Contains(point)) return view;
    }
    return nullptr;
}

MapNodeView* WorldMapLevelBuilder::TappableTest(const Vec2& point) const {
    if (!holder_->AreNodesShown()) return nullptr;
    MapNodeView* found = nullptr;
    controller_->IterateStaticItemsUsing([&](const Node& item) {
        if (found || item.tag == 0 || !item.Bounds().Contains(point)) return;
        MapNodeView* view = GetMapNodeByTag(item.tag);
        if (view && CanBeChosen(*view)) found = view;
    });
    return found;
}

std::optional<Rect> WorldMapLevelBuilder::GetMapNodesBounds() const {
    std::optional<Rect> bounds;
    for (const MapNodeView* view : mapNodes_) {
        if (!view->Object().IsActive()) continue;
        const Rect node = view->DefaultScaleBounds();
        bounds = bounds ? bounds->Including(node.min).Including(node.max) : node;
    }
    return bounds;
}

MapNodeView* WorldMapLevelBuilder::GetFirstUnpassedNode(const WorldProgress& progress,
                                                        bool stopByNonLevelOrRaidNode) const {
    for (MapNodeView* view : mapNodes_) {
        if (!view->MapNodeData().HasBattle()) {
            if (stopByNonLevelOrRaidNode) return nullptr;
            continue;
        }
        const MapNodeProgress* node = progress.GetMapNodeProgress(view->tag);
        if (node && node->IsShown() && !node->IsPassed()) return view;
    }
    return nullptr;
}

}  // namespace Qarn
