#pragma once

#include <cstdint>

namespace Qarn {

// Returns the experience that takes an avatar from a level to the next one.
constexpr std::int32_t AvatarLevelUpThreshold(std::int32_t level) {
    if (level <= 0) return 1;
    if (level == 1) return 1300;
    return level <= 25 ? 1500 * level - 1500 : 4000 * level - 64000;
}

// Returns all experience that an avatar has ever earned. `experience` is what it has earned since the last level.
constexpr std::int64_t TotalAvatarExperience(std::int32_t level, std::int32_t experience) {
    std::int64_t total = experience;
    for (std::int32_t passed = 0; passed < level; ++passed) total += AvatarLevelUpThreshold(passed);
    return total;
}

}  // namespace Qarn
