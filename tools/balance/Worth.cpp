/*
 * Puts a price in gold on rewards, so that different kinds can be added up. The price of one piece
 * is picked by type, id or material category and multiplied by the count; a list is worth the sum
 * of its rewards, and an empty one 0.
 */
#include "balance/Worth.h"

#include <utility>

#include "cards/FindMaterial.h"
#include "cards/MaterialDescriptor.h"

namespace Qarn {

double ValueOf(const RewardItem& reward) {
    constexpr std::pair<NestPrizeId, double> Prizes[] = {
        {NestPrizeId::LEVELUP_BATTLE_1, 4},    {NestPrizeId::LEVELUP_BATTLE_2, 8},
        {NestPrizeId::LEVELUP_BATTLE_3, 24},   {NestPrizeId::LEVELUP_EQUIPMENT_1, 4},
        {NestPrizeId::LEVELUP_EQUIPMENT_2, 8}, {NestPrizeId::LEVELUP_EQUIPMENT_3, 24},
        {NestPrizeId::EVOLVE_ALL_1, 40},       {NestPrizeId::EVOLVE_ALL_2, 40}};
    constexpr double Gem = 20, Energy = 8, Charge = 40, Chest = 360, Charm = 40, Other = 30;
    // Later matches overwrite earlier ones, so the order of the checks counts: an id in Prizes
    // beats all else. Three pieces that match nothing are worth 3 * 30 = 90.
    double one = Other;
    if (reward.type == RewardItemType::GOLD) one = 1;
    if (reward.type == RewardItemType::GEMS) one = Gem;
    if (reward.type == RewardItemType::ENERGY) one = Energy;
    if (reward.type == RewardItemType::CHEST) one = Chest;
    if (reward.id == RewardItem::Id(MaterialId::ITEM_AUTOMATON_CHARGE_1)) one = Charge;
    const MaterialDescriptor* material = FindMaterial(reward);
    if (material && material->materialCategory == MaterialCategory::EVOLVE) one = Charm;
    for (const auto& [id, value] : Prizes) {
        if (reward.id == RewardItem::Id(id)) one = value;
    }
    return one * reward.count;
}

double ValueOf(const RewardItemList& rewards) {
    double value = 0;
    for (const RewardItem& reward : rewards) value += ValueOf(reward);
    return value;
}

}  // namespace Qarn
