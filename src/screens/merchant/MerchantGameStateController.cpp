/*
 * Sells one day's goods for gold or gems. The first ShowMenu creates a fixed set of item views,
 * and ShowGoods then fills them for the current generation, which generation_ holds while those
 * goods are on screen. A tap goes to OfferOf, which checks currency, generation and stock again
 * and returns a Purchase or nothing. Once that is paid, its onSucceeded books the sale in the
 * player's save before HandleBought redraws the view, because the view reads its numbers from
 * there.
 */
#include "screens/merchant/MerchantGameStateController.h"

#include <cstddef>
#include <string>

#include "audio/AudioManager.h"
#include "cards/rewards/RewardsGiver.h"
#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "framework/Logging.h"
#include "localization/FormatUtils.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "screens/merchant/MerchantItemView.h"
#include "shell/Game.h"
#include "shop/MerchantUtils.h"
#include "shop/purchases/GemPacks.h"
#include "ui/kit/EachSecond.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(MerchantGameStateController);

namespace {

// Looked up at each use instead of being kept, since a login can replace the player's save.
MerchantSaveData& Bought() { return PlayerSave().GetMerchantSaveData(); }

}  // namespace

// Runs once, at the first ShowMenu. The tap handlers hold references to their views, so ShowGoods
// refills or hides views and doesn't replace them.
void MerchantGameStateController::CreateItems() {
    const Engine::Template prefab = Engine::Template::Require("screens/Merchant/Good");
    for (std::int32_t i = 0; i < Configuration().MerchantData().ItemsPerGeneration(); ++i) {
        auto& view = Instantiate(prefab, &Part("Goods")).Require<MerchantItemView>();
        auto& buy = view.Part<Button>("Buy");
        // Gold is paid at the first tap. This comes first, because the other one can show new goods.
        buy.Clicked.Add(this, [this, &view] {
            if (const auto purchase = OfferOf(view, CurrencyType::Gold)) Pay(*purchase);
        });
        // The offer is passed as a function, so it's worked out when it's needed and not while the
        // views are being created.
        PayOnSecondTap(buy, [this, &view] { return OfferOf(view, CurrencyType::Gems); });
        view.Part<Button>("Locked").Clicked.Add(this, [] {
            UI::OpenTextMessagePopup(
                UI::TextMessageConfig{{"UI_GENERIC_VIP_LOCK_TITLE"}, {"UI_GENERIC_VIP_LOCK_TEXT"}});
        });
        itemViews_.push_back(&view);
    }
    UI::EachSecond(*this, [this] { DrawRefreshLabel(); });
}

void MerchantGameStateController::ShowMenu() {
    // ShowGoods needs the views, and DrawRefreshLabel compares against the generation_ that
    // ShowGoods sets, so this order matters.
    if (itemViews_.empty()) CreateItems();
    MenuGameStateController::ShowMenu();
    ShowGoods();
    DrawRefreshLabel();
    Part<Label>("Remark/Text").SetKey({"UI_MERCHANTVIEW_GREETING"});
}

void MerchantGameStateController::HideMenu() {
    MenuGameStateController::HideMenu();
    // Finishes flights that are still under way, so that no half-faded copies are left for the
    // next visit.
    for (MerchantItemView* view : itemViews_) view->StopPurchaseAnimations();
}

void MerchantGameStateController::ShowGoods() {
    const std::int32_t today = MerchantUtils::GetGeneration();
    // If the save can't be changed now, its generation stays behind generation_. OfferOf then
    // refuses to sell and calls ShowGoods, which tries again.
    if (Bought().Generation() != today && AccountManager::CanChangePlayerSave()) Bought().SetGeneration(today);
    generation_ = today;
    const auto goods = Configuration().MerchantData().GetItemsForGeneration(today);
    Brimwick::Logging::Assert(goods.size() == itemViews_.size(),
                              "Merchant item views count and items for generation count mismatch.");
    // Copes with counts that differ: with 6 views and 5 goods, the sixth view is hidden.
    for (std::size_t i = 0; i < itemViews_.size(); ++i) {
        MerchantItemView& view = *itemViews_[i];
        const auto slot = static_cast<std::int32_t>(i);
        // The index check has to come first, as it guards goods[i]. Goods that need a higher VIP
        // level are shown just where SellsForMoney() holds.
        const bool isThere =
            i < goods.size() && (!MerchantSlot::Of(*goods[i], slot).missingVipLevel || SellsForMoney());
        view.Object().SetActive(isThere);
        if (isThere) view.Init(*goods[i], slot, Configuration().MerchantData().DiscountOf(*goods[i]));
    }
}

void MerchantGameStateController::DrawRefreshLabel() {
    const Engine::DateTime now = Now();
    // Counts down to the next midnight of Now(): at 21:30, the start of the day plus one day minus
    // now gives 2:30 hours.
    const Engine::TimeSpan left = now.Date() + Engine::TimeSpan::FromDays(1) - now;
    Part<Label>("Refresh/Number").SetKey({"UI_MERCHANTVIEW_STOCK_REFRESH_IN_%@"}, {FormatUtils::FormatTimeSpan(left)});
    // Otherwise the goods of yesterday would seem to stay for another day.
    Part("Refresh").SetActive(MerchantUtils::GetGeneration() == generation_);
}

std::optional<Purchase> MerchantGameStateController::OfferOf(MerchantItemView& view, CurrencyType currency) {
    // Both tap handlers of a view ask for an offer, so the one for the other currency gets nothing
    // here.
    if (view.Item().currencyType != currency) return {};
    if (Bought().Generation() != generation_) {  // a login has replaced the player's save
        ShowGoods();
        // ShowGoods may have put another item into this view, so this tap mustn't buy it unseen.
        return {};
    }
    const MerchantSlot slot = MerchantSlot::Of(view.Item(), view.SlotIndex());
    // Drawn before payment and captured below, so that the player gets exactly this reward, and
    // pays nothing if none can be drawn.
    const auto reward = RewardsGiver::Draw(view.Item().reward);
    if (!slot.IsForSale() || !reward) return {};
    const bool isGold = currency == CurrencyType::Gold;
    const char* log = isGold ? "MerchantBuyWithGold" : "MerchantBuyWithGems";
    return Purchase{.price = {isGold ? RewardItemType::GOLD : RewardItemType::GEMS, slot.cost, {}},
                    .logContext = log,
                    .onSucceeded = [this, &view, log, cost = slot.cost, reward = *reward] {
                        PlayerLogEntries::Add({.command = log, .amount = cost});
                        // The count and the reward go into the save before HandleBought, which
                        // redraws the price, the number left and the mark for lacking materials.
                        // The cost was captured earlier, because the slot's next one may differ.
                        Bought().IncrementCountForSlot(view.SlotIndex());
                        reward.AddToPlayerSave();
                        HandleBought(view);
                        if (reward.type != RewardItemType::CARD) return;
                        ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup({reward});
                    }};
}

void MerchantGameStateController::HandleBought(MerchantItemView& view) {
    view.PlayPurchaseAnimation();
    view.Part("Guard").SetActive(true);
    view.UpdateCountForSlot();
    Audio().PlaySfx(SFX::PAY_WITH_GEMS);
    Part<Label>("Remark/Text").SetKey({"UI_MERCHANTVIEW_THANKS"});
}

}  // namespace Qarn
