/*
 * Turns the rewards of a mission into the localization key of its title. GetKey puts a fixed
 * prefix before a name that NameOf picks: by type and id for a single reward, by a shared word for
 * a list of several. The list version searches the names that the single version returns, so
 * renaming one of those can move a list into another group.
 */
#include "screens/missions/MissionsGenericTitle.h"

#include <algorithm>
#include <string_view>
#include <vector>

#include "cards/MaterialDescriptor.h"
#include "engine/base/Enum.h"

namespace Qarn {

namespace {

constexpr const char* VARIOUS_LOOT = "VARIOUS_LOOT";

// An id without a case of its own counts as a battle chest, so a new ChestId gets a title without
// a change here.
const char* NameOfChest(ChestId id) {
    switch (id) {
        using enum ChestId;
        case WITH_2_STAR_GUARANTEED:
            return "PREMIUM_CHEST";
        case WITH_3_STAR:
        case WITH_3_STAR_TOWER:
        case WITH_3_STAR_HERO:
        case WITH_3_STAR_SPELL:
        case WITH_3_STAR_PICK:
            return "EPIC_CHEST";
        case WITH_4_STAR:
        case WITH_4_STAR_TOWER:
        case WITH_4_STAR_HERO:
        case WITH_4_STAR_SPELL:
        case WITH_4_STAR_PICK:
            return "LEGENDARY_CHEST";
        case WITH_1_STAR_EQUIPMENT_GUARANTEED:
        case WITH_2_STAR_EQUIPMENT_GUARANTEED:
        case WITH_3_STAR_EQUIPMENT_GUARANTEED:
        case WITH_4_STAR_EQUIPMENT_GUARANTEED:
            return "EQUIPMENT_CHEST";
        case GOLD:
            return "GOLD_CHEST";
        default:
            return "BATTLE_CHEST";
    }
}

// The plural starts at 2; a count of 0 gives the singular, as 1 does.
const char* EvolveItems(std::int32_t count) { return count < 2 ? "EVOLVE_ITEM" : "EVOLVE_ITEMS"; }
const char* LegendaryMaterials(std::int32_t count) { return count < 2 ? "LEGENDARY_MATERIAL" : "LEGENDARY_MATERIALS"; }

const char* NameOfMaterial(MaterialId id, std::int32_t count) {
    using enum MaterialId;
    // The tests compare positions in MaterialId, so the order of its enumerators matters as much
    // as the order of these lines: a range begins where the test before it ended.
    if (id == TOKEN_CLAN_1) return VARIOUS_LOOT;
    if (id <= MAP_PIECE_GENERIC_4) return "MAP_PIECES";
    if (id <= ITEM_ENERGY_4) return "ENERGY_POTION";
    if (id == ITEM_AUTOMATON_CHARGE_1) return "AUTOMATION_CHARGES";
    if (id >= FAIRYDUST_1) return EvolveItems(count);
    // Materials of upgrades come in four tiers.
    const bool isLegendary = id >= AMBER_1 && (static_cast<int>(id) - static_cast<int>(AMBER_1)) % 4 == 3;
    // Offsets are counted from AMBER_1: 0 to 2 are plain, 3 is legendary, and so is 7, as 7 % 4 =
    // 3.
    return isLegendary ? LegendaryMaterials(count) : "MATERIALS";
}

const char* NameOfNestPrize(NestPrizeId id, std::int32_t count) {
    using enum NestPrizeId;
    if (id > LEVELUP_EQUIPMENT_4) return VARIOUS_LOOT;
    if (id >= EVOLVE_ALL_1 && id <= EVOLVE_ALL_4) return EvolveItems(count);
    const bool isLegendary = id == LEVELUP_ALL_4 || id == LEVELUP_BATTLE_4 || id == LEVELUP_EQUIPMENT_4;
    return isLegendary ? LegendaryMaterials(count) : "MATERIALS";
}

std::string NameOf(const RewardItem& reward) {
    switch (reward.type) {
        using enum RewardItemType;
        case GOLD:
            return reward.count >= MissionsGenericTitle::GOLD_STACK_THRESHOLD ? "GOLD_HOARD" : "GOLD_STACK";
        case GEMS:
            return "GEMS";
        case ENERGY:
            return "ENERGY_POTION";
        case CHEST:
            // std::get throws std::bad_variant_access if the id holds another kind than the type
            // announces.
            return NameOfChest(std::get<ChestId>(reward.id));
        case MATERIAL:
            return NameOfMaterial(std::get<MaterialId>(reward.id), reward.count);
        case NEST_PRIZE:
            return NameOfNestPrize(std::get<NestPrizeId>(reward.id), reward.count);
        default:
            return VARIOUS_LOOT;
    }
}

// Several rewards are called after what they have in common.
std::string NameOf(const RewardItemList& rewards) {
    if (rewards.size() == 1) return NameOf(rewards.front());
    // The first word found in all the names wins. A plain and a legendary material share MATERIAL
    // and give MATERIALS; a material with gems shares no word and ends as VARIOUS_LOOT. An empty
    // list takes the first entry, since all_of is true for no elements.
    constexpr std::pair<std::string_view, const char*> COMMON[] = {
        {"MATERIAL", "MATERIALS"}, {"EVOLVE", "EVOLVE_ITEMS"}, {"GOLD", "GOLD_STACK"}, {"CHEST", "VARIOUS_CHESTS"}};
    for (const auto& [word, name] : COMMON) {
        const auto hasWord = [word = word](const RewardItem& reward) {
            return NameOf(reward).find(word) != std::string::npos;
        };
        if (std::ranges::all_of(rewards, hasWord)) return name;
    }
    return VARIOUS_LOOT;
}

constexpr const char* PREFIX = "UI_MISSIONSLAB_GENERICTITLE_";

}  // namespace

std::string MissionsGenericTitle::GetKey(const RewardItemList& rewards) { return PREFIX + NameOf(rewards); }
std::string MissionsGenericTitle::GetKey(const RewardItem& reward) { return PREFIX + NameOf(reward); }

}  // namespace Qarn
