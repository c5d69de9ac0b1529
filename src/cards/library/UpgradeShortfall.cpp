#include "cards/library/UpgradeShortfall.h"

#include <algorithm>
#include <cmath>

#include "cards/CurrencyUtils.h"
#include "cards/library/FuseEvolveCardDescriptor.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "engine/base/Numbers.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

UpgradeShortfall UpgradeShortfall::Of(const FuseEvolveUpgradeCost& cost, const PlayerSaveData& save,
                                      float priceFactor) {
    const auto& materials = GameManager::Instance()->LibraryManager()->MaterialData().MaterialDescriptorData();
    UpgradeShortfall shortfall;
    float gems = 0;
    const std::int32_t gold = cost.gold - save.GetCurrency(CurrencyType::Gold);
    if (gold > 0) {
        shortfall.goods.push_back({RewardItemType::GOLD, gold, {}});
        gems += static_cast<float>(CurrencyUtils::ConvertGoldToGem(gold));
    }
    for (const MaterialAmount& material : cost.materials) {
        const std::int32_t missing = material.count - save.GetMaterial(material.id);
        const MaterialDescriptor* descriptor = materials.GetDescriptor(material.id);
        if (missing <= 0 || !descriptor || !descriptor->gemValue) continue;
        shortfall.goods.push_back({RewardItemType::MATERIAL, missing, material.id});
        gems += std::ceil(*descriptor->gemValue * static_cast<float>(missing));
    }
    if (!shortfall.goods.empty()) shortfall.gems = std::max(1, Engine::ToInt(gems * priceFactor));
    return shortfall;
}

}  // namespace Qarn
