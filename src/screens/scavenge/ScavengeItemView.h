#pragma once

#include <cstdint>

#include "cards/rewards/RewardItem.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Qarn {

struct ScavengeGameStateData;
namespace GameConfigs {
struct LibScavengeLevel;
}

// A place that the player can search: what is most likely there, what it costs, and how often it can be done today.
class ScavengeItemView final : public Engine::Component {
public:
    Engine::Event<const GameConfigs::LibScavengeLevel&> ScavengeItemClicked;

    void Init(const GameConfigs::LibScavengeLevel& level);
    const GameConfigs::LibScavengeLevel& GetLibScavengeLevel() const { return *level_; }
    // Draws what can change while the player looks at it.
    void Draw() const;

    // Whether what the player looks for can be found here, and whether it is likely enough to be shown.
    bool Has(const ScavengeGameStateData& wanted) const;
    bool Shows(const ScavengeGameStateData& wanted) const;
    // Marks the place, and shows only what the player looks for.
    void CreateHighlight(const ScavengeGameStateData& wanted) const;
    void CleanHighlight() const;

private:
    void DrawLoot(const RewardItemList& loot) const;
    RewardItemList MostLikelyLoot() const;

    const GameConfigs::LibScavengeLevel* level_ = nullptr;
};

}  // namespace Qarn
