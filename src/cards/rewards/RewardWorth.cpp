/*
 * Puts a price in gems on rewards, so that unlike things can be added up and offered at a
 * discount. Gems count as themselves and chests bring their gem cost from the configuration; the
 * other values are set in gold and divided by GoldPerGem. The worth of a list is the sum over its
 * rewards, each the worth of one times its count. ReducedPrice then turns such a sum into a whole
 * number of gems.
 */
#include "cards/rewards/RewardWorth.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "cards/FindMaterial.h"
#include "cards/MaterialDescriptor.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "shell/Game.h"

namespace Qarn {

double WorthInGems(const MaterialDescriptor& material) {
    // In gold, by tier.
    constexpr double LevelUp[] = {4, 8, 24, 60}, Evolve[] = {40, 80, 200, 600}, AutoplayCharge = 40;
    // Tiers count from 1 and the arrays from 0. A tier beyond the ends takes the nearest one, so 0
    // is priced like 1 and 7 like 4. For example, an EVOLVE material of tier 3 gets index 2, which
    // is 200 gold or 10 gems.
    const auto tier = std::clamp<std::size_t>(material.materialTier, 1, std::size(LevelUp)) - 1;
    switch (material.materialCategory) {
        case MaterialCategory::LEVEL_UP:
            return LevelUp[tier] / GoldPerGem;
        case MaterialCategory::EVOLVE:
            return Evolve[tier] / GoldPerGem;
        default:
            return AutoplayCharge / GoldPerGem;
    }
}

static double WorthOfOne(const RewardItem& reward) {
    constexpr double Energy = 8, Other = 40;
    switch (reward.type) {
        case RewardItemType::GEMS:
            return 1;
        case RewardItemType::GOLD:
            // A twentieth of a gem. Fractions are kept until ReducedPrice rounds the whole sum, or
            // small amounts of gold would vanish.
            return 1 / GoldPerGem;
        case RewardItemType::ENERGY:
            return Energy / GoldPerGem;
        case RewardItemType::CHEST: {
            const auto& chests = Configuration().ChestsData();
            const auto* chest = chests.GetChestData(std::get<ChestId>(reward.id));
            // A chest that the configuration doesn't know adds nothing to the sum, and neither
            // does an unknown material below.
            return chest ? chest->gemCost : 0;
        }
        case RewardItemType::MATERIAL: {
            const MaterialDescriptor* material = FindMaterial(reward);
            return material ? WorthInGems(*material) : 0;
        }
        case RewardItemType::CARD:
            switch (std::get<FuseEvolveCardIdent>(reward.id).rarity) {
                case CardRarity::EPIC:
                    // GoldPerGem is a double, so this isn't an integer division. An epic card
                    // comes to 600 gems, and one of the default rarity to 75.
                    return 12'000 / GoldPerGem;
                case CardRarity::RARE:
                    return 6'000 / GoldPerGem;
                case CardRarity::UNCOMMON:
                    return 3'000 / GoldPerGem;
                default:
                    return 1'500 / GoldPerGem;
            }
        default:
            return Other / GoldPerGem;
    }
}

double WorthInGems(const RewardItem& reward) { return WorthOfOne(reward) * reward.count; }

double WorthInGems(const RewardItemList& rewards) {
    double worth = 0;
    for (const RewardItem& reward : rewards) worth += WorthInGems(reward);
    return worth;
}

std::int32_t ReducedPrice(double worthInGems, std::int32_t savingPercent) {
    // Rounds to the nearest gem, but never below 1, so no offer is free. A worth of 7.5 with a
    // saving of 50 percent is 3.75 and costs 4; a worth of 0.4 gives 0.2, rounds to 0 and costs 1.
    return std::max(static_cast<std::int32_t>(std::lround(worthInGems * (100 - savingPercent) / 100)), 1);
}

}  // namespace Qarn
