/*
 * Holds what the modes share: choosing a node sets the level path, and progress is found through a
 * lookup that a mode can override.
 */
#include "levels/locations/BattleLocation.h"

#include "cards/Card.h"
#include "map/WorldMapData.h"
#include "shell/Game.h"

namespace Qarn {

void BattleLocation::SetMapNode(const MapNodeData& node) {
    // Only the address is kept, so the node must outlive its use here.
    mapNode_ = &node;
    levelFilePath_ = LevelFilePathOf(node);
}

std::string BattleLocation::LevelFilePathOf(const MapNodeData& node) const {
    return map_->LevelsPath() + '/' + node.levelFileName;
}

WorldProgress* BattleLocation::WorldProgress() const {
    if (!map_) return nullptr;
    Qarn::WorldProgress* progress = FindWorldProgress();
    // Callers on a map needn't handle null, but what they write to this object is lost with the
    // location.
    return progress ? progress : &forgotten_;
}

MapNodeProgress* BattleLocation::GetMapNodeProgress() const {
    Qarn::WorldProgress* world = WorldProgress();
    return world && mapNode_ ? &world->GetOrCreateMapNodeProgress(mapNode_->tag) : nullptr;
}

bool BattleLocation::IsOpen() const {
    const std::optional<MapCountdown> countdown = Countdown();
    // No countdown means no time limit. One at exactly zero is closed.
    return !countdown || countdown->left > Engine::TimeSpan();
}

std::int32_t BattleLocation::AvatarLevel() const { return Qarn::AvatarLevel(); }

std::optional<Card> BattleLocation::LentCard() const { return std::nullopt; }

Engine::OrderedMap<std::string, std::string> BattleLocation::CrashReportValues() const {
    return {{std::string(Engine::Enum::Name(Type())) + "BattleLocationLevelFilePath", LevelFilePath()}};
}

}  // namespace Qarn
