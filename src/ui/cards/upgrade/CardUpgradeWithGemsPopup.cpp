/*
 * Sells the goods missing for one upgrade for gems, within a daily quota. ShortfallOf works out
 * goods and price from the upgrade cost, the save and a remote multiplier, and Init stores and
 * draws the result. ForSale turns it into a Purchase, whose success callback hands out the goods,
 * counts the quota and closes the popup. CardUpgradePopup uses ShortfallOf too, to decide whether
 * to show its gem button.
 */
#include "ui/cards/upgrade/CardUpgradeWithGemsPopup.h"

#include <algorithm>

#include "analytics/AnalyticsManager.h"
#include "cards/Card.h"
#include "config/remote/RemoteConfigManager.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(CardUpgradeWithGemsPopup);

namespace {

const DailyQuotaRemoteConfig& Config() { return RemoteConfigManager::Instance().DailyQuotaRemoteConfig(); }

std::int32_t PurchasesLeft() {
    // The limit comes from the remote config and may be lower than today's count. A limit of 3
    // after 5 purchases gives 0 instead of -2, which the tests for exactly 0 depend on.
    const QuotaSaveData& quotas = PlayerSave().GetQuotaSaveData();
    return std::max(
        0, Config().UpgradeCardWithGems() - quotas.GetDailyCount(DailyQuotaType::UPGRADE_CARD_WITH_GEMS, Today()));
}

}  // namespace

UpgradeShortfall ShortfallOf(const Card& card) {
    return UpgradeShortfall::Of(card.GetUpgradeCost(), PlayerSave(), Config().UpgradeCardWithGemsMultiplier());
}

void CardUpgradeWithGemsPopup::Init(const Card& card) {
    // The price shown, the price charged and the goods handed out all come from this one stored
    // result, so they agree even if the save changes while the popup is open.
    shortfall_ = ShortfallOf(card);
    for (const RewardItem& item : shortfall_.goods) {
        AddItem(Part("Goods"), item, {.isShowAmount = true, .interactionType = ResourceItemInteractionType::TOOL_TIP});
    }
    Part<Label>("Buy/Content/Text").SetText(FormatUtils::FormatNumber(shortfall_.gems));
    Part<Label>("Quota/Number").SetKey({"UI_QUOTA_%d_%d"}, {PurchasesLeft(), Config().UpgradeCardWithGems()});
    Part<Button>("Buy").SetGrey(PurchasesLeft() == 0);
    // Passed as a function, so the quota and the price are checked when the player buys, not when
    // the popup is drawn.
    PayOnSecondTap(Part<Button>("Buy"), [this] { return ForSale(); });
}

std::optional<Purchase> CardUpgradeWithGemsPopup::ForSale() {
    if (!IsOpen()) return {};
    if (PurchasesLeft() == 0) {
        UI::OpenTextMessagePopup(UI::TextMessageConfig{{"APP_UI_UPGRADE_WITH_GEMS_QUOTA_USED_TITLE"},
                                                       {"APP_UI_UPGRADE_WITH_GEMS_QUOTA_USED_TEXT"}});
        return {};
    }
    const auto give = [this] {
        PlayerSaveData& save = PlayerSave();
        for (const RewardItem& item : shortfall_.goods) item.AddToPlayerSave();
        // Counted in the success callback, so an offer that isn't paid for uses up none of the
        // day's purchases.
        save.GetQuotaSaveData().IncreaseDailyCount(DailyQuotaType::UPGRADE_CARD_WITH_GEMS, Today());
        GameManager::Instance()->AnalyticsManager()->SendEvent("card_upgrade_with_gems", ProviderId::AnalyticsSdk);
        Close();
        ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(shortfall_.goods);
    };
    const Purchase purchase{
        .price = {RewardItemType::GEMS, shortfall_.gems, {}}, .logContext = "UpgradeCardWithGems", .onSucceeded = give};
    // If the price check fails, the caller gets no purchase, just as with a closed popup or a used
    // quota.
    return CheckPrice(purchase) ? std::optional(purchase) : std::nullopt;
}

CardUpgradeWithGemsPopup& OpenCardUpgradeWithGemsPopup(const Card& card) {
    return UI::OpenPopup<CardUpgradeWithGemsPopup>(card);
}

}  // namespace Qarn
