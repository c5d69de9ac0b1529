#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "cards/ChestId.h"
#include "engine/base/Ref.h"

namespace Qarn {

class GameManager;

// Gives the player the chests that come by waiting, for materials and for stars, as soon as they are due.
class ChestManager final : public Engine::WeakTarget {
public:
    // From now on, chests are checked each second. Star chests wait until the player opens the shop.
    explicit ChestManager(GameManager& game);

    // Claims all chests that are due, except those of one type.
    void UpdateChests(std::optional<ChestGeneratorType> excluded = {});

    // Returns how many chests the player could open now, including those that can be claimed.
    std::int32_t GetBadgeCountByCategory(ChestCategory category) const;
    std::int32_t GetTotalBadgeCount() const {
        return GetBadgeCountByCategory(ChestCategory::REWARD) + GetBadgeCountByCategory(ChestCategory::TREASURE);
    }

private:
    void CheckEachSecond();

    GameManager& game_;
    std::vector<ChestId> generatedChests_;
};

}  // namespace Qarn
