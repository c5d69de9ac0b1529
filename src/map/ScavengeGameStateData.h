#pragma once

#include <optional>

#include "cards/MaterialId.h"
#include "cards/rewards/RewardItem.h"
#include "shell/GameState.h"

namespace Qarn {

// For GameStateId::Scavenge: what the player looks for. The screen marks the places that have it.
struct ScavengeGameStateData final : IGameStateData {
    explicit ScavengeGameStateData(MaterialId material) : rewardType(RewardItemType::MATERIAL), materialId(material) {}
    explicit ScavengeGameStateData(RewardItemType type) : rewardType(type) {}

    bool IsWanted(const RewardItem& reward) const {
        return reward.type == rewardType && (!materialId || reward.id == RewardItem::Id(*materialId));
    }

    RewardItemType rewardType;
    std::optional<MaterialId> materialId;
};

}  // namespace Qarn
