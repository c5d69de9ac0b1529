#pragma once

#include <cstdint>

namespace Qarn {

// The level and the experience of the player's avatar.
class ExperienceManager {
public:
    std::int32_t AvatarLevel() const;
    // The experience since the last level, and how much of it takes the avatar to the next one.
    std::int32_t AvatarExperience() const;
    std::int32_t AvatarLevelUpThreshold() const;

    // Each level that the avatar reaches fills the player's energy once more, on top of what is left. Screens that show
    // energy and experience update themselves only if useUpdateEvent is true.
    void AddAvatarExperience(std::int32_t experience, bool useUpdateEvent);
};

}  // namespace Qarn
