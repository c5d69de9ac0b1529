/*
 * Answers whether chests can be had now, from the configuration, the avatar's level, the VIP
 * status and the active invasion, without changing any of them. IsAvailable decides the fixed
 * types in a switch and finds the invasion of other types by their name.
 */
#include "cards/chests/ChestsUtils.h"

#include <string_view>

#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/base/OrderedMap.h"
#include "framework/Logging.h"
#include "map/InvasionManager.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/VipManager.h"

namespace Qarn {

bool ChestsUtils::IsAvailable(ChestAvailabilityType type) {
    using enum ChestAvailabilityType;
    // Takes a pointer to the field, so that the three level checks share one comparison. Reaching
    // the required level exactly is enough.
    const auto hasLevel = [](std::int32_t GameConfigs::LibChestRequirements::* level) {
        const auto& requirements = Configuration().ChestsData().ChestRequirements();
        return AvatarLevel() >= requirements.*level;
    };
    switch (type) {
        case ALWAYS:
            return true;
        case NEVER:
            return false;
        case VIP_CHEST:
            return VipManager::CurrentVip().vipChestAvailable;
        case TIMED:
            return hasLevel(&GameConfigs::LibChestRequirements::timedChestRequiredAvatarLevel);
        case FOUR_HOURS:
            return hasLevel(&GameConfigs::LibChestRequirements::fourHourChestRequiredAvatarLevel);
        case GOLD:
            return hasLevel(&GameConfigs::LibChestRequirements::goldChestRequiredAvatarLevel);
        default:
            break;
    }
    // INVASION_CARNIVAL stands for the invasion Carnival.
    constexpr std::string_view PREFIX = "INVASION_";
    // The enum names are part of the logic here: INVASION_SLIME is looked up as SLIME in
    // InvasionId, in upper or lower case. Renaming a value on either side breaks the match, and
    // the chest then counts as unavailable, with an error in the log.
    const std::string_view name = Engine::Enum::Name(type);
    if (name.starts_with(PREFIX)) {
        const auto invasion = Engine::Enum::ParseIgnoringCase<InvasionId>(name.substr(PREFIX.size()));
        if (invasion) return IsInvasionChestAvailable(*invasion);
    }
    Brimwick::Logging::LogErrorFormat("Unsupported chest available type {0}", Engine::Enum::Describe(type));
    return false;
}

bool ChestsUtils::IsInvasionChestAvailable(InvasionId invasion) {
    const GameConfigs::LibInvasion* active = GameManager::Instance()->InvasionManager()->GetActiveInvasion();
    return active && active->id == invasion;
}

bool ChestsUtils::IsCurrentInvasionChest(ChestAvailabilityType type) {
    // Relies on the order of the enum: a type placed after INVASION_SLIME counts as an invasion
    // chest whenever it is available.
    return type >= ChestAvailabilityType::INVASION_SLIME && IsAvailable(type);
}

bool ChestsUtils::IsIgnoredChest(ChestId id) {
    static const Engine::OrderedSet<ChestId> ignored;
    return ignored.Contains(id);
}

}  // namespace Qarn
