#include "screens/worldmap/WorldMapReveal.h"

#include <utility>

#include "map/WorldMapData.h"
#include "save/progress/WorldProgress.h"

namespace Qarn {

bool WorldMapReveal::IsKnown(const MapEdgeData& edge, const WorldProgress& progress) {
    const MapNodeProgress *from = progress.GetMapNodeProgress(edge.fromTag),
                          *to = progress.GetMapNodeProgress(edge.toTag);
    return from && to && from->IsShown() && to->IsShown() && (from->IsPassed() || to->IsPassed());
}

std::vector<WorldMapReveal::Road> WorldMapReveal::Open(const WorldMapData& map, WorldProgress& progress) {
    std::vector<const MapEdgeData*> hidden;
    for (const MapEdgeData& edge : map.MapEdges()) {
        const bool hasNodes = map.GetMapNode(edge.fromTag) && map.GetMapNode(edge.toTag);
        if (hasNodes && !IsKnown(edge, progress)) hidden.push_back(&edge);
    }
    const auto passIfWon = [](const MapNodeData& node, MapNodeProgress& played) {
        const bool isWon = node.HasBattle() && played.StarsEarned() > 0;
        if (isWon || node.type == MapNodeType::TIMELOCK || node.IsPassOnReveal()) played.SetIsPassed(true);
    };
    for (const MapNodeData& node : map.MapNodes()) {
        MapNodeProgress* played = progress.GetMapNodeProgress(node.tag);
        if (played && played->IsShown()) passIfWon(node, *played);
    }

    // Forks are passed as soon as they are shown, so that the roads behind them open after those that lead there.
    std::vector<Road> opened;
    for (bool hasOpened = true; std::exchange(hasOpened, false);) {
        std::erase_if(hidden, [&](const MapEdgeData* edge) {
            const bool isStartNodePassed = progress.CheckMapNodeWon(edge->fromTag);
            if (!isStartNodePassed && !progress.CheckMapNodeWon(edge->toTag)) return false;
            const MapNodeData* target = map.GetMapNode(isStartNodePassed ? edge->toTag : edge->fromTag);
            Road& road = opened.emplace_back(Road{edge, isStartNodePassed, target});
            hasOpened = true;
            MapNodeProgress& node = progress.GetOrCreateMapNodeProgress(target->tag);
            if (!node.IsShown()) {
                road.isTargetNew = true;
                node.SetIsShown(true);
                node.SetIsNew(true);
            }
            passIfWon(*target, node);
            return true;
        });
    }
    return opened;
}

}  // namespace Qarn
