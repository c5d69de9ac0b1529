#include "cards/library/FuseEvolveCardDescriptor.h"

#include <fmt/format.h>

#include <algorithm>
#include <span>
#include <utility>

#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

FuseEvolveUpgradeCost CostOf(const FuseEvolveCardDescriptor& card, const FuseEvolveUpgradeItems& items,
                             std::string_view complaint) {
    FuseEvolveUpgradeCost cost;
    for (const auto& [index, count] : items) {
        if (index < 0 || std::cmp_greater_equal(index, card.upgradeMaterialPalette.size())) {
            Logging::LogErrorFormat(complaint, Engine::Enum::Describe(card.base.baseId),
                                    Engine::Enum::Describe(card.rarity), card.base.file, index);
            continue;
        }
        const UpgradeMaterial& material = card.upgradeMaterialPalette[index];
        cost.materials.push_back({material.id, count});
        cost.gold += material.goldValue * count;
    }
    return cost;
}

// Adds up the items of the given ranks. Each index occurs once in the result.
FuseEvolveUpgradeItems SumOf(std::span<const FuseEvolveUpgradeRank> ranks) {
    FuseEvolveUpgradeItems sum;
    const auto add = [&](const FuseEvolveUpgradeItems& items) {
        for (const FuseEvolveUpgradeItem& item : items) {
            const auto same = std::ranges::find(sum, item.index, &FuseEvolveUpgradeItem::index);
            if (same == sum.end()) {
                sum.push_back(item);
            } else {
                same->count += item.count;
            }
        }
    };
    for (const FuseEvolveUpgradeRank& rank : ranks) {
        std::ranges::for_each(rank.levels, add);
        add(rank.evolveItems);
    }
    return sum;
}

}  // namespace

std::string FuseEvolveCardDescriptor::LogName() const {
    return fmt::format("{}_{}", Engine::Enum::Describe(base.baseId), Engine::Enum::Describe(rarity));
}

std::vector<MaterialAmount> FuseEvolveCardDescriptor::GetConversionMaterials() const {
    if (!upgradeFile) return {};
    return CostOf(*this, upgradeFile->conversionItems, "base {0} rarity {1}, index {3} out of bounds").materials;
}

FuseEvolveUpgradeCost FuseEvolveCardDescriptor::GetUpgradeCost(const FuseEvolveUpgradeItems& items) const {
    return CostOf(*this, items, "base {0} rarity {1} (file {2}) illegal material index {3}");
}

FuseEvolveUpgradeCost FuseEvolveCardDescriptor::GetTotalUpgradeCost() const {
    return upgradeFile ? GetUpgradeCost(SumOf(upgradeFile->ranks)) : FuseEvolveUpgradeCost();
}

std::optional<FuseEvolveUpgradeCost> FuseEvolveCardDescriptor::GetRank1To2UpgradeCost() const {
    if (!upgradeFile || upgradeFile->ranks.empty()) return std::nullopt;
    return GetUpgradeCost(SumOf(std::span(upgradeFile->ranks).first(1)));
}

}  // namespace Qarn
