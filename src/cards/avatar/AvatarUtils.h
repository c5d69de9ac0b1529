#pragma once

#include <cstdint>
#include <string>

#include "cards/equipment/EquipmentSetup.h"
#include "combat/Damage.h"

namespace Qarn {

// What depends on the level of the avatar.
class AvatarUtils {
public:
    // From this level on, players can open an additional slot of their deck for the next battle by watching an ad.
    static constexpr std::int32_t VIDEO_ADS_BATTLE_DECK_AVATAR_LEVEL_UNLOCK = 3;

    // Slots of the battle deck are numbered from 1. Returns 100 for those that don't exist.
    static std::int32_t GetAvatarLevelRequiredForUnlockCardSlots(std::int32_t slotNumber);
    static std::int32_t GetUnlockedBattleCardSlots(std::int32_t avatarLevel);

    // The avatar's own stats, to which equipment is added.
    static std::int32_t GetHealth(std::int32_t avatarLevel);
    static std::int32_t GetRespawn(std::int32_t avatarLevel);  // seconds
    static Damage GetDamage(std::int32_t avatarLevel);

    // Returns the equipment as the clan server stores it: the format's version and the number of pieces, then the slot,
    // base id, rarity, rank, level and duplicates of each. "1 1 weapon 50100 3 2 5 1" is a sword.
    static std::string GetAvatarSetupString(const EquipmentSetup& setup);
};

}  // namespace Qarn
