/*
 * Works out which goods are missing for an upgrade and what they cost together in gems. Gold and
 * each material are priced separately, then the factor is applied to the sum. Goods that can't be
 * priced are left out, so buying the result may not cover the whole upgrade.
 */
#include "cards/library/UpgradeShortfall.h"

#include <algorithm>
#include <cmath>

#include "cards/CurrencyUtils.h"
#include "cards/FindMaterial.h"
#include "cards/MaterialDescriptor.h"
#include "cards/library/FuseEvolveCardDescriptor.h"
#include "engine/base/Numbers.h"
#include "save/PlayerSaveData.h"

namespace Qarn {

UpgradeShortfall UpgradeShortfall::Of(const FuseEvolveUpgradeCost& cost, const PlayerSaveData& save,
                                      float priceFactor) {
    UpgradeShortfall shortfall;
    float gems = 0;
    const std::int32_t gold = cost.gold - save.GetCurrency(CurrencyType::Gold);
    if (gold > 0) {
        shortfall.goods.push_back({RewardItemType::GOLD, gold, {}});
        gems += static_cast<float>(CurrencyUtils::ConvertGoldToGem(gold));
    }
    for (const MaterialAmount& material : cost.materials) {
        const std::int32_t missing = material.count - save.GetMaterial(material.id);
        const MaterialDescriptor* descriptor = FindMaterial(material.id);
        if (missing <= 0 || !descriptor || !descriptor->gemValue) continue;
        shortfall.goods.push_back({RewardItemType::MATERIAL, missing, material.id});
        // Rounds up per material: 3 missing at 0.5 gems each cost 2 gems, not 1.5.
        gems += std::ceil(*descriptor->gemValue * static_cast<float>(missing));
    }
    // A small factor can't make the goods free: 5 gems at a factor of 0.1 still cost 1.
    if (!shortfall.goods.empty()) shortfall.gems = std::max(1, Engine::ToInt(gems * priceFactor));
    return shortfall;
}

}  // namespace Qarn
