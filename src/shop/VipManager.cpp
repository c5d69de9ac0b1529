/*
 * Derives VIP points and levels from the purchase counts in a save and the points that the
 * configuration gives each product. Points lead through VipLevelForPoints to a level, and through
 * VipDataForLevel to its benefits. The result isn't stored, so each query counts again. Code that
 * changes the points runs inside Change, which compares the level before and after and sends the
 * events.
 */
#include "shop/VipManager.h"

#include <algorithm>
#include <vector>

#include "config/LibOffersData.h"
#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "inbox/InboxManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "shop/ShopEvents.h"
#include "shop/purchases/GemPacks.h"

namespace Qarn {

using GameConfigs::LibVIP;

namespace {

// The first level is that of players without points.
const std::vector<LibVIP>& Levels() {
    // One default record stands in for an empty list, because the search for a level starts at the
    // second entry and the clamp needs a last one.
    static const std::vector<LibVIP> withoutConfiguration(1);
    const std::vector<LibVIP>& levels = Configuration().VipData().Vips();
    return levels.empty() ? withoutConfiguration : levels;
}

}  // namespace

std::int32_t VipManager::PointsOf(PlayerSaveData& save) {
    std::int32_t points = save.GetVipSaveData().VipPointsCompensation();
    const auto add = [&](const std::string& id, std::int32_t vipPoints) {
        points += save.GetPlayerTracker().PurchaseCount(id) * vipPoints;
    };
    const GameConfigs::LibraryManager& configuration = Configuration();
    for (const auto& item : configuration.ShopItemsData().ShopItems()) add(item.productIdentifier, item.vipPoints);
    for (const auto& offer : configuration.SpecialOffersData().GetItems()) {
        // Offers paid with gems give no VIP points.
        if (offer.paymentMethod.type == PaymentMethodType::IAP) add(offer.paymentMethod.iapId, offer.vipPoints);
    }
    for (const auto& kit : configuration.StarterKitsData().GetAllStarterKits()) add(kit.iapId, kit.vipPoints);
    // The store can have several products for a timed offer. Their purchases are counted together.
    for (const auto& offer : configuration.TimedOffersData().GetOffers()) add(offer.packageId, offer.vipPoints);
    return points;
}

std::int32_t VipManager::VipPoints() {
    PlayerSaveData* save = GameManager::PlayerSave();
    return save ? PointsOf(*save) : 0;
}

std::int32_t VipManager::VipLevel() { return VipLevelForPoints(VipPoints()); }

const LibVIP& VipManager::CurrentVip() { return VipDataForLevel(VipLevel()); }

void VipManager::CheckVipDailyGift() {
    VipSaveData& save = PlayerSave().GetVipSaveData();
    const Engine::DateTime today = Today();
    const Engine::DateTime last = save.LastVipDailyAutomatonTimestamp();
    // Once today's date is stored, the first test ends the call before any points are counted. A
    // level without gifts leaves the date alone, so a player who reaches a better one later today
    // still gets today's gift.
    if (last == today || !CurrentVip().HasDailyGifts()) return;
    const GlobalNotifier::Hold hold;
    // If the save says the 6th and today is the 5th, this sets it back to the 5th, and the next
    // gift comes on the 6th.
    save.SetLastVipDailyAutomatonTimestamp(today);
    // The server's clock was ahead when it sent a gift of a later day. That one counts for today.
    if (last > today) return;
    InboxManager::AddMessage(InboxMessageType::DailyVip, {{RewardItemType::MATERIAL, CurrentVip().dailyAutomatonCharges,
                                                           MaterialId::ITEM_AUTOMATON_CHARGE_1}});
}

void VipManager::AddCompensationPoints(std::int32_t points) {
    Change([points] {
        VipSaveData& save = PlayerSave().GetVipSaveData();
        save.SetVipPointsCompensation(save.VipPointsCompensation() + points);
        PlayerLogEntries::Add({.command = "PlayerVipAddPoints", .amount = points});
    });
}

void VipManager::Change(const std::function<void()>& change) {
    if (!GameManager::PlayerSave()) return change();
    // Must be read before the change, since the level is computed from the save.
    const std::int32_t oldLevel = VipLevel();
    change();
    const std::int32_t points = VipPoints(), level = VipLevelForPoints(points);
    PlayerLogEntries::Add({.command = "PlayerVipPoints", .amount = points});
    GlobalNotifier::Instance().TriggerAndReport(VipUpdatedEvent(points));
    if (level > oldLevel) GlobalNotifier::Instance().TriggerAndReport(VipLevelUpEvent(oldLevel, level));
}

std::int32_t VipManager::VipLevelForPoints(std::int32_t points) {
    const std::vector<LibVIP>& levels = Levels();
    // Finds the first level still out of reach; the one before it is the player's. This needs
    // thresholds in ascending order. With 0, 100 and 300, 250 points stop at index 2 and give
    // level 1, while 300 reach the end and give level 2.
    const auto missed =
        std::find_if(levels.begin() + 1, levels.end(), [=](const LibVIP& level) { return points < level.points; });
    return static_cast<std::int32_t>(missed - levels.begin()) - 1;
}

const LibVIP& VipManager::VipDataForLevel(std::int32_t level) {
    const std::vector<LibVIP>& levels = Levels();
    return levels[std::clamp(level, 0, static_cast<std::int32_t>(levels.size()) - 1)];
}

// A result of 0 can also mean that players have the benefit from the start.
std::int32_t VipManager::FindLevel(const std::function<bool(const LibVIP&)>& hasBenefit) {
    if (!SellsForMoney()) return 0;
    const std::vector<LibVIP>& levels = Levels();
    const auto found = std::ranges::find_if(levels, hasBenefit);
    return found == levels.end() ? 0 : static_cast<std::int32_t>(found - levels.begin());
}

}  // namespace Qarn
