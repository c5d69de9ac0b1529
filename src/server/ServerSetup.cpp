/*
 * Copies what the server needs from the loaded configuration, the settings and two resources into
 * a plain ServerSetup. The lists keep the order of the configuration, which matters where entries
 * take turns. The database path, isHosted, sendMessage and deviceClock keep their defaults until
 * the caller changes them.
 */
#include "server/ServerSetup.h"

#include <algorithm>

#include "cards/MaterialDescriptor.h"
#include "config/LibAssaultsData.h"
#include "config/LibInvasionsData.h"
#include "config/LibMaterialData.h"
#include "config/LibOffersData.h"
#include "config/LibVIPData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "shop/offers/TimedOfferManager.h"

namespace Qarn {

ServerSetup ServerSetup::From(const GameConfigs::LibraryManager& configuration) {
    ServerSetup setup;
    setup.keys = ServerKeys::FromSettings();
    for (const auto& invasion : configuration.InvasionsData().GetInvasions()) setup.invasions.push_back(invasion.id);
    for (const auto& assault : configuration.AssaultsData().Assaults()) setup.assaults.push_back(assault.id);
    for (const auto& offer : configuration.TimedOffersData().GetOffers()) {
        // An offer goes into just one list, so those sold together once a year take no weekend of
        // their own.
        const bool isForAnniversary = std::ranges::count(AnniversaryOffers, offer.packageId) > 0;
        (isForAnniversary ? setup.anniversaryOffers : setup.timedOffers).push_back(offer.packageId);
    }
    // A required level of 0 puts a gift among those for everyone, 1 or more among the VIP gifts.
    for (const auto& gift : configuration.SpecialGiftsData().GetGifts()) {
        (gift.requiredVipLevel > 0 ? setup.vipGifts : setup.gifts).push_back(gift.id);
    }
    const auto& materials = configuration.MaterialData().MaterialDescriptorData();
    for (const MaterialDescriptor* material : materials.GetDescriptors(MaterialCategory::LEVEL_UP)) {
        setup.clans.materialTiers.emplace(material->materialKey, material->materialTier);
    }
    // Only the position in the list tells which VIP entry a bonus belongs to.
    for (const auto& vip : configuration.VipData().Vips()) setup.clans.vipBonuses.push_back(vip.materialRequestBonus);
    const auto quests = std::make_shared<ClanQuestsSetupData>();
    ZothgridFileLoader::ParseFromResources(ClanQuestsSetupData::FILE_PATH, *quests);
    setup.clans.quests = quests;
    const Json news = RequireJson("server/News");
    for (const Json& message : news.Values()) setup.news.push_back(message.Clone());
    return setup;
}

}  // namespace Qarn
