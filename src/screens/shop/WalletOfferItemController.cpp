/*
 * Fills the wallet offer's tile from the id lists that Fields reads. Init connects the buttons and
 * shows the cards and chests from Rewards on the tile. The popup behind the info button lists the
 * same rewards and adds the store products, which are looked up each time it opens.
 */
#include "screens/shop/WalletOfferItemController.h"

#include <algorithm>
#include <utility>

#include "analytics/AnalyticsManager.h"
#include "config/remote/RemoteConfigManager.h"
#include "engine/platform/Window.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Button.h"
#include "shell/GameManager.h"
#include "shop/purchases/Rewardable.h"
#include "ui/rewards/LootListPopup.h"

namespace Qarn {

ENGINE_COMPONENT(WalletOfferItemController);

void WalletOfferItemController::Init() {
    Part<Engine::Button>("Link").Clicked.Add(this, [] {
        GameManager::Instance()->AnalyticsManager()->SendEvent("WalletLinkOfferClicked", {}, ProviderId::AnalyticsSdk);
        // The address is read at the click, not in Init, so a configuration that has changed since
        // then is respected.
        Engine::Window::OpenUrl(RemoteConfigManager::Instance().PromotionRemoteConfig().WalletLinkPromotionUrl());
    });
    Part<Engine::Button>("Info").Clicked.Add(this, &WalletOfferItemController::ShowRewards);
    for (const RewardItem& reward : Rewards()) {
        AddItem(Part("Goods"), reward, {.interactionType = ResourceItemInteractionType::DETAILED_POPUP});
    }
}

RewardItemList WalletOfferItemController::Rewards() const {
    RewardItemList rewards;
    // Ids and rarities are paired by index. The shorter list sets the limit, so three ids with two
    // rarities give two cards and nothing is read past the end.
    for (std::size_t i = 0; i < std::min(cardId_.size(), cardRarity_.size()); ++i) {
        rewards.push_back({RewardItemType::CARD, 1, FuseEvolveCardIdent{cardId_[i], cardRarity_[i]}});
    }
    for (const ChestId chest : chestId_) rewards.push_back({RewardItemType::CHEST, 1, chest});
    return rewards;
}

void WalletOfferItemController::ShowRewards() const {
    LootListConfig config{.titleKey = "SHOP_WALLET_LINK_OFFER_TITLE",
                          .infoTextKey = "SHOP_INBOX_DELIVERY",
                          .rewards = Rewards(),
                          .interactionType = ResourceItemInteractionType::DETAILED_POPUP};
    for (const std::string& id : productId_) {
        // A product id for which nothing is found is left out of the popup, and the others are
        // still shown.
        if (auto product = Rewardable::Of(id)) config.products.push_back(std::move(*product));
    }
    OpenLootListPopup(config);
}

void WalletOfferItemController::Fields(Engine::FieldReader& f) {
    f("cardId", cardId_)("cardRarity", cardRarity_)("chestId", chestId_)("productId", productId_);
}

}  // namespace Qarn
