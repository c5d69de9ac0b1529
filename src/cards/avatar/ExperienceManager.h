#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <utility>

#include "engine/async/Promise.h"
#include "engine/base/Ref.h"
#include "network/MonthlyXpTracker.h"

namespace Qarn {

// The level and the experience of the player's avatar.
class ExperienceManager final : public Engine::WeakTarget {
public:
    // Asks the game server for the player's experience of this month.
    using MonthlyXpRequest = std::function<Engine::Promise<MonthlyXpTracker>()>;
    explicit ExperienceManager(MonthlyXpRequest requestMonthlyXp) : requestMonthlyXp_(std::move(requestMonthlyXp)) {}

    std::int32_t AvatarLevel() const;
    // The experience since the last level, and how much of it takes the avatar to the next one.
    std::int32_t AvatarExperience() const;
    std::int32_t AvatarLevelUpThreshold() const;

    // Each level that the avatar reaches fills the player's energy once more, on top of what is left. Screens that show
    // energy and experience update themselves only if useUpdateEvent is true.
    void AddAvatarExperience(std::int32_t experience, bool useUpdateEvent);

    // Returns the experience that the player has gained this month, or -1 as long as the server hasn't told. Each call
    // asks the server again after it has failed to answer.
    std::int32_t MonthlyXp();
    // Asks the server, unless it is being asked already.
    void UpdateMonthlyXp();

private:
    MonthlyXpRequest requestMonthlyXp_;
    bool isMonthlyXpRequested_ = false;
    std::optional<MonthlyXpTracker> monthlyXpTracker_;
};

}  // namespace Qarn
