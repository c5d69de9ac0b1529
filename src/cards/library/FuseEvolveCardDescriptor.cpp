/*
 * Turns upgrade prices, which name materials by their index in a card's palette, into amounts of
 * real materials plus gold. The public methods differ only in the items they choose: given ones,
 * those of all ranks, those of the first rank or the conversion items. All of them end in CostOf,
 * which resolves the indices and adds up.
 */
#include "cards/library/FuseEvolveCardDescriptor.h"

#include <fmt/format.h>

#include <algorithm>
#include <span>
#include <utility>

#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// Returns what the items cost together. Each material occurs once.
FuseEvolveUpgradeCost CostOf(const FuseEvolveCardDescriptor& card, const FuseEvolveUpgradeItems& items,
                             std::string_view complaint) {
    // With a palette of A (5 gold) and B (20 gold), the items 0 10, 1 2, 0 3 give 13 of A, 2 of B
    // and 5*10 + 20*2 + 5*3 = 105 gold.
    FuseEvolveUpgradeCost cost;
    for (const auto& [index, count] : items) {
        // The comparison with the size is by true value, so a negative index would pass it and
        // needs its own test.
        if (index < 0 || std::cmp_greater_equal(index, card.upgradeMaterialPalette.size())) {
            Logging::LogErrorFormat(complaint, Engine::Enum::Describe(card.base.baseId),
                                    Engine::Enum::Describe(card.rarity), card.base.file, index);
            continue;
        }
        const UpgradeMaterial& material = card.upgradeMaterialPalette[index];
        // Looks for the material and not the index, because two places in the palette can hold the
        // same material.
        const auto same = std::ranges::find(cost.materials, material.id, &MaterialAmount::id);
        if (same == cost.materials.end()) {
            cost.materials.push_back({material.id, count});
        } else {
            same->count += count;
        }
        cost.gold += material.goldValue * count;
    }
    return cost;
}

// Puts the level and evolve items of the ranks into one flat list. Repeated indices stay, since
// CostOf merges them.
FuseEvolveUpgradeItems AllItemsOf(std::span<const FuseEvolveUpgradeRank> ranks) {
    FuseEvolveUpgradeItems all;
    const auto add = [&](const FuseEvolveUpgradeItems& items) { all.insert(all.end(), items.begin(), items.end()); };
    for (const FuseEvolveUpgradeRank& rank : ranks) {
        std::ranges::for_each(rank.levels, add);
        add(rank.evolveItems);
    }
    return all;
}

}  // namespace

std::string FuseEvolveCardDescriptor::LogName() const {
    return fmt::format("{}_{}", Engine::Enum::Describe(base.baseId), Engine::Enum::Describe(rarity));
}

std::vector<MaterialAmount> FuseEvolveCardDescriptor::GetConversionMaterials() const {
    if (!upgradeFile) return {};
    // The gold is dropped here, as a conversion only yields materials.
    return CostOf(*this, upgradeFile->conversionItems, "base {0} rarity {1}, index {3} out of bounds").materials;
}

FuseEvolveUpgradeCost FuseEvolveCardDescriptor::GetUpgradeCost(const FuseEvolveUpgradeItems& items) const {
    return CostOf(*this, items, "base {0} rarity {1} (file {2}) illegal material index {3}");
}

FuseEvolveUpgradeCost FuseEvolveCardDescriptor::GetTotalUpgradeCost() const {
    return upgradeFile ? GetUpgradeCost(AllItemsOf(upgradeFile->ranks)) : FuseEvolveUpgradeCost();
}

std::optional<FuseEvolveUpgradeCost> FuseEvolveCardDescriptor::GetRank1To2UpgradeCost() const {
    // The span below needs at least one rank. That rank contributes the prices of its levels and
    // of the step to the next rank.
    if (!upgradeFile || upgradeFile->ranks.empty()) return std::nullopt;
    return GetUpgradeCost(AllItemsOf(std::span(upgradeFile->ranks).first(1)));
}

}  // namespace Qarn
