#include "clans/ClanGifts.h"

#include <algorithm>

#include "clans/ClanConfig.h"
#include "clans/ClanRecords.h"
#include "config/LibConstantsData.h"
#include "config/LibMaterialData.h"
#include "config/LibVIPData.h"
#include "config/LibraryManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shop/VipManager.h"

namespace Qarn {

ClanDonation GetDonateCount(const ClanResourceRequest& request, const MaterialDescriptor* material) {
    if (!material) return {};
    PlayerSaveData& save = *GameManager::PlayerSave();
    const std::int32_t level = save.GetAvatarSaveData().GetAvatarLevel();
    const std::int32_t bonus = VipManager::CurrentVip().materialRequestBonus;
    const std::int64_t ratio = ClanConfig::MaterialTierToClanTokenRatio(material->materialTier);
    const std::int64_t owned = save.GetMaterial(material->materialId);
    const std::int64_t leftToday = ClanConfig::ClanMaterialGiftDailyTokenQuota(level, bonus) -
                                   std::int64_t{save.GetClanSaveData().DailyQuotaValue()};
    const std::int64_t tokens =
        std::max<std::int64_t>(0, std::min({leftToday, ratio * owned, ratio * (request.max - request.count),
                                            std::int64_t{ClanConfig::ClanMaterialGiftSendTokenQuota(level, bonus)}}));
    ClanDonation donation{.count = static_cast<std::int32_t>(tokens / ratio)};
    donation.outcome = donation.count > 0   ? DonateOutcome::Success
                       : owned < 1          ? DonateOutcome::NoMaterial
                       : leftToday >= ratio ? DonateOutcome::Unknown
                                            : DonateOutcome::DailyQuotaFull;
    donation.tokens = static_cast<std::int32_t>(donation.count * ratio);
    donation.gold = GoldForTokens(donation.tokens);
    return donation;
}

std::int32_t GetRequestCount(const MaterialDescriptor& material) {
    const std::int32_t quota = ClanConfig::ClanMaterialGiftRequestTokenQuota(
        GameManager::PlayerSave()->GetAvatarSaveData().GetAvatarLevel(), VipManager::CurrentVip().materialRequestBonus);
    return quota / ClanConfig::MaterialTierToClanTokenRatio(material.materialTier);
}

const MaterialDescriptor* MaterialOf(const ClanResourceRequest& request) {
    return GameManager::Instance()->LibraryManager()->MaterialData().MaterialDescriptorData().GetDescriptor(
        request.materialKey);
}

std::int32_t GoldForTokens(std::int32_t tokens) {
    return tokens * GameManager::Instance()->LibraryManager()->ConstantsData().LibClansData().GoldPerToken();
}

}  // namespace Qarn
