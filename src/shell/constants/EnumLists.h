/*
 * Offers sorted lists of enumeration members as references to shared vectors. The accessors at the
 * end only choose the template arguments; MembersBut gathers, filters and sorts on the first call
 * for a combination of E and Others, and later calls reuse that vector.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "cards/AffinityDomain.h"
#include "cards/CardGroup.h"
#include "cards/ChestId.h"
#include "cards/EquipmentSlot.h"
#include "combat/DamageType.h"
#include "combat/FactionType.h"
#include "combat/TowerSlugUpgradeType.h"
#include "combat/UnitActionType.h"
#include "map/CampaignDifficulty.h"
#include "shell/LocalNotificationIds.h"

// All members of enumerations, by their values; negative ones come last.
namespace Qarn::Constants {

template <class E, E... Others>
const std::vector<E>& MembersBut() {
    // Others is part of the template's identity, so the faction list without NONE and ALL is a
    // vector of its own, apart from that of MembersBut<FactionType>().
    static const std::vector<E> members = [] {
        const auto all = Engine::Enum::Values<E>();
        std::vector<E> members(all.begin(), all.end());
        // Without Others the fold over || is false, so nothing is erased.
        std::erase_if(members, [](E member) { return ((member == Others) || ...); });
        // The cast makes -1 count as 4294967295, so it lands behind 0, 1 and 5.
        std::ranges::sort(members, {}, [](E member) { return static_cast<std::uint32_t>(member); });
        return members;
    }();
    return members;
}

inline const auto& CampaignDifficulties() { return MembersBut<CampaignDifficulty>(); }
inline const auto& CardGroups() { return MembersBut<CardGroup>(); }
inline const auto& AffinityDomains() { return MembersBut<AffinityDomain>(); }
inline const auto& EquipmentSlots() { return MembersBut<EquipmentSlot>(); }
inline const auto& DamageTypes() { return MembersBut<DamageType>(); }
inline const auto& LocalNotificationCategoryIds() { return MembersBut<LocalNotificationCategoryId>(); }
inline const auto& FactionMultiplierTypes() { return MembersBut<FactionType, FactionType::NONE, FactionType::ALL>(); }
inline const auto& UnitActionTypes() { return MembersBut<UnitActionType>(); }
inline const auto& ChestIds() { return MembersBut<ChestId>(); }
inline const auto& TowerSlugUpgradeTypes() { return MembersBut<TowerSlugUpgradeType, TowerSlugUpgradeType::UNKNOWN>(); }

}  // namespace Qarn::Constants
