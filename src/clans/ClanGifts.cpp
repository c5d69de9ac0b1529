/*
 * Works out how much the player may give or ask for, and books gifts in the save. Limits are
 * counted in tokens, and a material's tier says how many tokens one piece is worth, so pieces are
 * converted to tokens for comparing and back again for the result. GetDonateCount only looks at
 * the save; PayOrReceive changes it later, when the server has reported the gift.
 */
#include "clans/ClanGifts.h"

#include <algorithm>

#include "cards/FindMaterial.h"
#include "cards/MaterialDescriptor.h"
#include "clans/ClanRecords.h"
#include "config/ClanConfig.h"
#include "config/LibConstantsData.h"
#include "config/LibVIPData.h"
#include "config/LibraryManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shop/VipManager.h"

namespace Qarn {

ClanDonation GetDonateCount(const ClanResourceRequest& request, const MaterialDescriptor* material) {
    if (!material) return {};
    PlayerSaveData& save = PlayerSave();
    const std::int32_t level = save.GetAvatarSaveData().GetAvatarLevel();
    const std::int32_t bonus = VipManager::CurrentVip().materialRequestBonus;
    const std::int64_t ratio = ClanConfig::MaterialTierToClanTokenRatio(material->materialTier);
    const std::int64_t owned = save.GetMaterial(material->materialId);
    const std::int64_t leftToday = ClanConfig::ClanMaterialGiftDailyTokenQuota(level, bonus) -
                                   std::int64_t{save.GetClanSaveData().DailyQuotaValue()};
    // The smallest limit counts, and 0 if one is already overdrawn. With a ratio of 5, 3 pieces
    // owned, 4 still wanted, 12 tokens left today and 50 allowed for a gift, the limits are 15,
    // 20, 12 and 50, which gives 12.
    const std::int64_t tokens =
        std::max<std::int64_t>(0, std::min({leftToday, ratio * owned, ratio * (request.max - request.count),
                                            std::int64_t{ClanConfig::ClanMaterialGiftSendTokenQuota(level, bonus)}}));
    // Rounds down, as pieces can't be split: 12 tokens at a ratio of 5 are 2 pieces.
    ClanDonation donation{.count = static_cast<std::int32_t>(tokens / ratio)};
    // The order matters: a player without the material is told so even if the day's quota is used
    // up too. Unknown remains if the day would allow another piece, so the request or the limit
    // for a single gift is in the way.
    donation.outcome = donation.count > 0   ? DonateOutcome::Success
                       : owned < 1          ? DonateOutcome::NoMaterial
                       : leftToday >= ratio ? DonateOutcome::Unknown
                                            : DonateOutcome::DailyQuotaFull;
    // Counted again from the whole pieces, 10 in the example, so that the remainder isn't paid
    // for.
    donation.tokens = static_cast<std::int32_t>(donation.count * ratio);
    donation.gold = GoldForTokens(donation.tokens);
    return donation;
}

std::int32_t GetRequestCount(std::int32_t materialTier) {
    const std::int32_t quota =
        ClanConfig::ClanMaterialGiftRequestTokenQuota(AvatarLevel(), VipManager::CurrentVip().materialRequestBonus);
    return quota / ClanConfig::MaterialTierToClanTokenRatio(materialTier);
}

// The server has already accepted the gift, so it is noted and counted even where the player can't
// pay all of it.
static void PayFor(const ClanGift& gift, const MaterialDescriptor* material) {
    PlayerSaveData& save = PlayerSave();
    ClanSaveData& clan = save.GetClanSaveData();
    const std::int64_t now = Now().UnixSeconds();
    clan.GiftsAdd(gift.request, now + ClanConfig::ClanMaterialRequestExpirationPeriod);
    // Without a known material there is no ratio, but the gift has been noted above.
    if (!material) return;
    const std::int32_t ratio = ClanConfig::MaterialTierToClanTokenRatio(material->materialTier);
    clan.UpdateDailyQuotas();
    clan.AddToDailyQuota(static_cast<std::int32_t>(gift.count) * ratio);
    clan.EnsureDailyQuotaDateAtLeast(now + 86400);
    // After a lost answer, the player may have used some of it.
    const auto paid = std::min(static_cast<std::int32_t>(gift.count), save.GetMaterial(material->materialId));
    // The reward follows what was really paid: for a gift of 5 with 3 pieces left, the player
    // loses 3 and earns tokens and gold for 3.
    if (paid <= 0) return;
    PlayerLogEntries::Add({.command = "ClanDonateMaterial", .amount = paid});
    save.SubtractMaterial(material->materialId, paid);
    save.AddMaterial(MaterialId::TOKEN_CLAN_1, paid * ratio);
    save.AddCurrency(CurrencyType::Gold, GoldForTokens(paid * ratio), "ClanDonateMaterial");
}

void PayOrReceive(const ClanGift& gift) {
    const MaterialDescriptor* material = FindMaterial(gift.materialKey);
    // Seen from the player: a given gift costs something, a received one just adds to the
    // materials.
    if (gift.isGiven) return PayFor(gift, material);
    if (material) PlayerSave().AddMaterial(material->materialId, static_cast<std::int32_t>(gift.count));
}

std::int32_t GoldForTokens(std::int32_t tokens) {
    return tokens * Configuration().ConstantsData().LibClansData().GoldPerToken();
}

}  // namespace Qarn
