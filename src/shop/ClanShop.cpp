/*
 * Prices and hands out the clan shop's goods, and decides when the shop is open. Price and
 * remaining stock are not stored but derived from the purchase counts in the clan quest save, so
 * raising a count changes the next offer. The remaining functions list the credit packs, start the
 * move to a new season and record what the player has seen.
 */
#include "shop/ClanShop.h"

#include <fmt/format.h>

#include <algorithm>

#include "cards/rewards/RewardsGiver.h"
#include "clans/ClanQuestsManager.h"
#include "clans/ClanQuestsSituation.h"
#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/purchases/GemPacks.h"

namespace Qarn {

namespace {

ClanQuestSaveData& Save() { return PlayerSave().GetClanSaveData().GetClanQuestSaveData(); }

}  // namespace

ClanShopOffer ClanShopOffer::Of(const ClanQuestsSetupSeasonExchangeItem& item) {
    const auto bought = static_cast<std::int32_t>(Save().GetExchangeItemsCount(item.ident));
    // Each purchase raises the price: with cost 100, increment 20 and 3 bought, the next one costs
    // 160.
    ClanShopOffer offer{item.cost + bought * item.costIncrement, std::nullopt};
    // A stock of zero or less means no limit, and `left` stays empty. Otherwise a stock of 5 with
    // 3 bought leaves 2; the floor of 0 covers a count above the stock.
    if (item.stockCount > 0) offer.left = std::max(item.stockCount - bought, 0);
    return offer;
}

RewardItemList ClanShop::Give(const ClanQuestsSetupSeasonExchangeItem& item) {
    // Must be read before the count goes up, or the log would show the price of the next purchase.
    const std::int32_t cost = ClanShopOffer::Of(item).cost;
    Save().IncreaseExchangeItemCount(item.ident);
    PlayerLogEntries::Add(
        {.command = "ClanQuestShopBuy",
         .target1 = fmt::to_string(item.ident.index),
         .target2 = fmt::format("Cost {} clan tokens and got {}", cost, PrintJson(item.rewards.Save())),
         .amount = static_cast<std::int32_t>(Save().GetExchangeItemsCount(item.ident))});
    return RewardsGiver::GiveRewards(item.rewards);
}

void ClanShop::LogIfRefused(const ClanQuestsSetupSeasonExchangeItem& item) {
    const ClanShopOffer offer = ClanShopOffer::Of(item);
    const std::string index = fmt::to_string(item.ident.index), rewards = PrintJson(item.rewards.Save());
    // Stock is checked before currency, so at most one reason is logged. If the item can be
    // bought, nothing is written.
    if (!offer.IsForSale()) {
        PlayerLogEntries::Add(
            {.command = "ClanQuestShopOutOfStock", .target1 = index, .target2 = "Tried to buy " + rewards});
    } else if (!PlayerSave().IsEnoughCurrency(CurrencyType::ClanQuestsCredits, offer.cost)) {
        PlayerLogEntries::Add({.command = "ClanQuestShopNotEnoughCurrency",
                               .target1 = index,
                               .target2 = fmt::format("Cost {}, tried to buy {}", offer.cost, rewards)});
    }
}

std::vector<const GameConfigs::LibShopItem*> ClanShop::GetCreditPacks() {
    std::vector<const GameConfigs::LibShopItem*> packs;
    if (!SellsForMoney()) return packs;
    for (const auto& item : Configuration().ShopItemsData().ShopItems()) {
        // The pointers refer to the configuration's own items; the caller doesn't own them.
        if (item.content.type == AwardedContentType::ShopCreditsItem) packs.push_back(&item);
    }
    return packs;
}

void ClanShop::ExchangeOldCredits() {
    const ClanQuestsSituation now = ClanQuestsSituation::Now();
    // Only a clan member whose saved season is no longer supported, and who can leave it, goes on
    // to the transition.
    if (!now.isMember || now.isSavedSupported || !now.CanLeaveSeason()) return;
    GameManager::Instance()->ClanQuestsManager()->TransitionToNewSeasonYes(now.active);
}

void ClanShop::MarkSeen() {
    const ClanQuestsHeader* header = GameManager::Instance()->ClanQuestsManager()->ActiveHeader();
    const bool isMember = ClanQuestsSituation::Now().isMember;
    // Without an active header there is no address to store. The other conditions keep the save
    // untouched for players who can't use the shop or whose save may not change now.
    if (!header || !isMember || !IsAvailable() || !AccountManager::CanChangePlayerSave()) return;
    Save().badgeAddress = header->address;
    Save().SetLastSeenShopStage(header->address.stage);
}

// Players without a clan see that there is such a shop. Who has credits can always spend them.
bool ClanShop::IsAvailable() {
    const GameManager& game = *GameManager::Instance();
    // The save's existence is tested here because the lines below read from it.
    if (!game.CanEnterState(GameStateId::ClanQuests) || !GameManager::PlayerSave()) return false;
    if (PlayerSave().GetCurrency(CurrencyType::ClanQuestsCredits) > 0) return true;
    const ClanQuestsSituation now = ClanQuestsSituation::Now();
    // For members the state of the clan's shop decides; for others a valid active season is
    // enough.
    return now.isMember ? now.ShopState() != ClanQuestsSituation::CQState::Inactive : now.active.IsValidSeason();
}

}  // namespace Qarn
