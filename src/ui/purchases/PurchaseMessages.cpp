/*
 * Turns what the purchase code and the notifier report into popups. The constructor connects the
 * handlers, and from then on callbacks drive everything. News of goods received waits in a queue
 * while a battle runs; level-ups and ended annuities wait their turn among the lobby's prompts;
 * the busy and error popups open at once. The payment sheet is the one place where an answer flows
 * back: it returns a promise that is settled when its popup closes or goes away.
 */
#include "ui/purchases/PurchaseMessages.h"

#include <memory>
#include <string>
#include <utility>

#include "combat/BattleEvents.h"
#include "config/LibShopItemsData.h"
#include "localization/LocalizationManager.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/popups/CustomClosablePopup.h"
#include "ui/prompts/PromptManager.h"
#include "ui/purchases/GemsAnnuityPopups.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"
#include "ui/vip/VipLevelUpPopup.h"

namespace Qarn {

using UI::TextMessageConfig;

namespace {

// Each material other than the two tested here falls through to "UI_GENERIC_RARE", so a further
// kind of shard needs its own case.
std::string RarityName(MaterialId shard) {
    // Players know the rarities by other names than the code.
    const char* key = shard == MaterialId::SHARD_EPIC   ? "UI_GENERIC_LEGENDARY"
                      : shard == MaterialId::SHARD_RARE ? "UI_GENERIC_EPIC"
                                                        : "UI_GENERIC_RARE";
    return LocalizationManager::Instance().Translate(key).text;
}

// Opens a popup in the lobby as soon as no other one is open.
void ShowInTurn(std::function<CustomClosablePopup&()> open) {
    // The queue gets a promise and the close callback resolves it, so the popup must report its
    // closing, or the prompt stays pending. `open` is moved into the closure because it may run
    // long after this call.
    GameManager::Instance()->PromptManager()->EnqueuePrompt([open = std::move(open)] {
        Engine::Promise<> closed;
        open().SetCloseFinished([closed] { closed.Resolve(); });
        return closed;
    });
}

}  // namespace

PurchaseMessages::PurchaseMessages(IAPManager& purchases) : slot_(GlobalNotifier::Instance()) {
    purchases.BusyChanged.Add(this, &PurchaseMessages::SetBusy);
    purchases.Failed.Add(this, &PurchaseMessages::ShowProblem);
    purchases.Awarded.Add(this, &PurchaseMessages::ShowAwarded);
    slot_.SubscribeOn(this, &PurchaseMessages::ShowVipLevelUp);
    slot_.SubscribeOn(this, &PurchaseMessages::ShowAnnuityEnded);
    // The start only sets the flag that Show reads; it opens and closes nothing.
    slot_.SubscribeOn(BattleStartEvent::Name, [this](const Brimwick::Events::Event&) { isBattleRunning_ = true; });
    // Either event can end the wait. If both come, the second finds the queue empty and shows
    // nothing.
    for (const std::string_view end : {BattleEndEvent::Name, BattleExitEvent::Name}) {
        slot_.SubscribeOn(end, {this, &PurchaseMessages::ShowWaiting});
    }
    if (auto* standIn = dynamic_cast<Engine::StoreStandIn*>(&Engine::Store::Instance())) {
        standIn->SetPaymentSheet(&ShowPaymentSheet);
    }
}

void PurchaseMessages::ShowProduct(const Rewardable& product, const Engine::Delegate<void()>& onFinished) {
    const char* title = "UI_SHOPLAYER_TRANSACTION_GEMS_SUCCESSFUL_TITLE";
    // Captures by reference, which works because it is only called before ShowProduct returns. It
    // also means that a case can still change `title` before the call.
    const auto open = [&](const char* text, Engine::TextArguments arguments) {
        auto& popup = UI::OpenTextMessagePopup(TextMessageConfig{{title}, {text, std::move(arguments)}});
        popup.SetCloseFinished(onFinished);
        if (!product.rewards.empty()) popup.ShowItem(product.rewards.front());
    };
    // Only the first reward is counted and pictured in the simple popups. An empty list gives 0
    // and no picture.
    const std::int32_t count = product.rewards.empty() ? 0 : product.rewards.front().count;
    switch (product.type) {
        case RewardableIAPType::SHOP_GEMS:
            return open("UI_SHOPLAYER_TRANSACTION_GEMS_SUCCESSFUL_TEXT", {count});
        case RewardableIAPType::SHOP_CREDITS:
            return open("UI_SHOPLAYER_TRANSACTION_CREDITS_SUCCESSFUL_TEXT_%d", {count});
        case RewardableIAPType::SHOP_SHARDS:
            // Needs at least one reward, and its id must hold a MaterialId: std::get throws for
            // another kind.
            return open("UI_SHOPLAYER_TRANSACTION_SHARDS_SUCCESSFUL_TEXT_%d",
                        {count, RarityName(std::get<MaterialId>(product.rewards.front().id))});
        case RewardableIAPType::SHOP_GEMS_ANNUITY:
            title = "UI_SHOPLAYER_TRANSACTION_SUBSCRIPTION_GEMS_SUCCESSFUL_TITLE";
            // `annuity` must be set for this type, since the text takes the gems per day and the
            // duration from it.
            return open("UI_SHOPLAYER_TRANSACTION_SUBSCRIPTION_GEMS_SUCCESSFUL_TEXT",
                        {count, product.annuity->gemsPerDay, product.annuity->durationDays});
        default:
            // The rewards are only displayed here, not given again. `onFinished` goes along and is
            // called after the last popup of that display.
            ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(product.rewards, onFinished);
    }
}

void PurchaseMessages::Show(Message message) { isBattleRunning_ ? waiting_.push_back(std::move(message)) : message(); }

void PurchaseMessages::ShowWaiting() {
    // Cleared before the messages run, so one that calls Show again is shown at once instead of
    // being queued.
    isBattleRunning_ = false;
    // The queue is emptied first and the loop runs over the old content, so nothing a message does
    // to `waiting_` can disturb the iteration.
    for (const Message& message : std::exchange(waiting_, {})) message();
}

void PurchaseMessages::SetBusy(bool isBusy) {
    // The previous popup is closed in both cases, so a repeated "busy" replaces it rather than
    // leaving two open.
    if (busyPopup_) busyPopup_->Close();
    busyPopup_ =
        isBusy ? &UI::OpenBlockingTextMessagePopup({{"UI_LOADING_LOADING"}, {"UI_SHOPLAYER_PENDING_PURCHASES_TITLE"}})
               : nullptr;
}

void PurchaseMessages::ShowProblem(PurchaseProblem problem) {
    UI::OpenTextMessagePopup(
        problem == PurchaseProblem::Delayed
            ? TextMessageConfig{{"UI_SHOPLAYER_DELAYED_PURCHASE_TITLE"}, {"UI_SHOPLAYER_DELAYED_PURCHASE_TEXT"}}
            : TextMessageConfig{{"UI_SHOPLAYER_GENERIC_TRANSACTION_ERROR_TITLE"},
                                {"UI_SHOPLAYER_GENERIC_TRANSACTION_ERROR_TEXT"}});
}

void PurchaseMessages::ShowAwarded(const Rewardable& product) {
    // Copies the product, because the message may run only after the battle, when the reference is
    // no longer valid.
    Show([product] {
        // The event goes out when the player has closed the display, not when it opens. It needs
        // only the id, so the closure keeps no more.
        ShowProduct(product, [id = product.productId] {
            GlobalNotifier::Instance().TriggerAndReport(DisplayClaimedPurchaseCompleteEvent(id));
        });
    });
}

// After what was bought.
void PurchaseMessages::ShowVipLevelUp(const VipLevelUpEvent& event) {
    // The event is copied, as the popup may open long after this handler has returned.
    ShowInTurn([event]() -> CustomClosablePopup& { return OpenVipLevelUpPopup(event.OldLevel(), event.NewLevel()); });
}

// Who comes back after weeks gets the daily reward at the same time.
void PurchaseMessages::ShowAnnuityEnded(const GemsAnnuityEndedEvent& event) {
    // Holds a reference to the annuity and not the event, so the annuity must live until the
    // popup's turn comes.
    ShowInTurn(
        [&annuity = event.Annuity()]() -> CustomClosablePopup& { return OpenShopGemsAnnuityRenewalPopup(annuity); });
}

Engine::Promise<bool> PurchaseMessages::ShowPaymentSheet(const Engine::Store::Product& product) {
    // A popup that goes with its screen, as at a login, doesn't tell that it closes. Without an answer, nothing could
    // be bought any more.
    struct Sheet {
        const Engine::Promise<bool> answer;
        bool isPaid = false;
        // Runs when the last callback that shares the sheet is destroyed. If the popup vanished
        // without reporting its closing, the answer is still open and becomes "not paid".
        ~Sheet() {
            if (!answer.IsSettled()) answer.Resolve(false);
        }
    };
    const auto sheet = std::make_shared<Sheet>();
    UI::YesNoPopupConfig config;
    config.titleConfig = {"UI_PAYMENT_SHEET_TITLE", {product.priceText}};
    config.messageConfig = {"UI_PAYMENT_SHEET_TEXT"};
    config.onYesAction = [sheet](UI::YesNoPopup& popup) {
        // "Yes" only notes the choice. The close callback gives the answer, so the promise is
        // resolved in one place, and closing in another way counts as "no".
        sheet->isPaid = true;
        popup.Close();
    };
    config.onNoAction = [](UI::YesNoPopup& popup) { popup.Close(); };
    UI::OpenYesNoPopup(config).SetCloseFinished([sheet] { sheet->answer.Resolve(sheet->isPaid); });
    return sheet->answer;
}

}  // namespace Qarn
