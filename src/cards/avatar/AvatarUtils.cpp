/*
 * Derives deck slots, health, respawn time and damage from the level of the avatar, and writes its
 * equipment as one line of text. The methods keep no state, so the same arguments give the same
 * result.
 */
#include "cards/avatar/AvatarUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <utility>

#include "cards/Card.h"
#include "cards/equipment/EquipmentTypeUtils.h"

namespace Qarn {

namespace {

// Returns how many levels the avatar has gained since the first one.
std::int32_t LevelsGained(std::int32_t avatarLevel) { return std::max(0, avatarLevel - 1); }

}  // namespace

std::int32_t AvatarUtils::GetAvatarLevelRequiredForUnlockCardSlots(std::int32_t slotNumber) {
    // The index is the slot number, so the first entry stands for no slot. Slots 1 to 4 are open
    // from the start, slot 5 needs level 2 and slot 8 needs level 35.
    constexpr std::array LEVELS{0, 0, 0, 0, 0, 2, 8, 14, 35, 40, 50};
    constexpr std::int32_t NEVER = 100;
    return slotNumber >= 0 && std::cmp_less(slotNumber, LEVELS.size()) ? LEVELS[slotNumber] : NEVER;
}

std::int32_t AvatarUtils::GetUnlockedBattleCardSlots(std::int32_t avatarLevel) {
    constexpr std::int32_t MOST_SLOTS = 8;
    // Counts up to the first slot that is still locked, which works because the levels in the
    // table never fall. Level 14 opens 7 slots.
    std::int32_t slots = 4;
    while (slots < MOST_SLOTS && avatarLevel >= GetAvatarLevelRequiredForUnlockCardSlots(slots + 1)) ++slots;
    return slots;
}

// Levels 0 and 1 both give 5000, and level 10 gives 5900.
std::int32_t AvatarUtils::GetHealth(std::int32_t avatarLevel) { return 5000 + 100 * LevelsGained(avatarLevel); }
std::int32_t AvatarUtils::GetRespawn(std::int32_t avatarLevel) { return 30 + 2 * LevelsGained(avatarLevel); }

Damage AvatarUtils::GetDamage(std::int32_t avatarLevel) {
    // Unlike health, damage counts the first level too: level 10 gives 20 points.
    const auto points = static_cast<float>(2 * avatarLevel);
    return {DamageType::PHYSICAL, points, points};
}

std::string AvatarUtils::GetAvatarSetupString(const EquipmentSetup& setup) {
    constexpr int VERSION = 1;
    std::string text = fmt::format("{} {}", VERSION, setup.Size());
    // Each piece brings its own leading space, so an empty setup gives "1 0".
    for (const auto& [slot, card] : setup) {
        const FuseEvolveCardIdent ident = card->CardDescriptor().Ident();
        text += fmt::format(" {} {} {} {} {} {}", EquipmentTypeUtils::GetStringFromEquipmentSlotEnum(slot),
                            static_cast<std::int32_t>(ident.baseId), static_cast<std::int32_t>(ident.rarity),
                            card->Rank(), card->Level(), card->Dups());
    }
    return text;
}

}  // namespace Qarn
