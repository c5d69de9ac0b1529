/*
 * Builds lists of enumeration members once and then hands out references to them. Each accessor
 * keeps its list in a static local, which MembersBut fills on the first call; later calls return
 * the same vector, so a caller can hold on to the reference and doesn't pay for a copy.
 */
#include "shell/constants/EnumLists.h"

#include <algorithm>
#include <cstdint>
#include <initializer_list>

namespace Qarn::Constants {

namespace {

template <class E>
std::vector<E> MembersBut(std::initializer_list<E> others = {}) {
    std::vector<E> members;
    for (const E member : Engine::Enum::Values<E>()) {
        // With the default empty list the search finds nothing, so no member is left out.
        if (std::ranges::find(others, member) == others.end()) members.push_back(member);
    }
    // Compares the values as unsigned numbers: -1 counts as 4294967295, so -1, 0, 2 come out as 0,
    // 2, -1.
    std::ranges::sort(members, {}, [](E member) { return static_cast<std::uint32_t>(member); });
    return members;
}

}  // namespace

const std::vector<CampaignDifficulty>& CampaignDifficulties() {
    static const auto members = MembersBut<CampaignDifficulty>();
    return members;
}

const std::vector<CardGroup>& CardGroups() {
    static const auto members = MembersBut<CardGroup>();
    return members;
}

const std::vector<AffinityDomain>& AffinityDomains() {
    static const auto members = MembersBut<AffinityDomain>();
    return members;
}

const std::vector<EquipmentSlot>& EquipmentSlots() {
    static const auto members = MembersBut<EquipmentSlot>();
    return members;
}

const std::vector<DamageType>& DamageTypes() {
    static const auto members = MembersBut<DamageType>();
    return members;
}

const std::vector<LocalNotificationCategoryId>& LocalNotificationCategoryIds() {
    static const auto members = MembersBut<LocalNotificationCategoryId>();
    return members;
}

const std::vector<FactionType>& FactionMultiplierTypes() {
    // NONE and ALL are left out, so a loop over this list meets just the remaining factions.
    static const auto members = MembersBut<FactionType>({FactionType::NONE, FactionType::ALL});
    return members;
}

const std::vector<UnitActionType>& UnitActionTypes() {
    static const auto members = MembersBut<UnitActionType>();
    return members;
}

const std::vector<ChestId>& ChestIds() {
    static const auto members = MembersBut<ChestId>();
    return members;
}

const std::vector<TowerSlugUpgradeType>& TowerSlugUpgradeTypes() {
    static const auto members = MembersBut<TowerSlugUpgradeType>({TowerSlugUpgradeType::UNKNOWN});
    return members;
}

}  // namespace Qarn::Constants
