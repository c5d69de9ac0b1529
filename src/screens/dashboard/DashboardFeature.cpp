#include "screens/dashboard/DashboardFeature.h"

#include <algorithm>
#include <array>
#include <memory>

#include "analytics/AnalyticsManager.h"
#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "config/remote/RemoteConfigManager.h"
#include "engine/platform/Window.h"
#include "network/LoginManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shop/NewShopGameStateData.h"
#include "shop/ads/OfferwallManager.h"
#include "shop/offers/StarterKits.h"
#include "shop/offers/TimedOfferManager.h"
#include "shop/offers/WalletOffer.h"

namespace Qarn {

namespace {

std::int32_t AvatarLevel() { return GameManager::PlayerSave()->GetAvatarSaveData().GetAvatarLevel(); }
const PromotionRemoteConfig& Promotions() { return RemoteConfigManager::Instance().PromotionRemoteConfig(); }

std::function<void()> GoTo(GameStateId id) {
    return [id] { GameManager::Instance()->ChangeGameState(id); };
}

std::function<void()> OpenShop(ShopCategory page) {
    return [page] {
        GameManager::Instance()->ChangeGameState(GameStateId::Shop, std::make_shared<NewShopGameStateData>(page));
    };
}

// Some seasons are celebrated with offers of their own.
bool HasAnniversaryOffer() {
    constexpr std::array Offers{"qarn_anniv_2021_1", "qarn_anniv_2021_2", "qarn_anniv_2021_3", "qarn_anniv_2021_4",
                                "qarn_anniv_2021_5"};
    const TimedOfferManager& offers = *GameManager::Instance()->TimedOfferManager();
    return std::ranges::any_of(Offers, [&](const char* id) { return offers.IsOfferPurchasable(id); });
}

bool IsNewToRaids() {
    constexpr std::int32_t Levels = 10;
    const std::int32_t first = GameManager::Instance()->LibraryManager()->RaidsData().GetRequiredAvatarLevel(
        RaidDifficulty::Easy, RaidTier::Specific);
    return GameManager::Instance()->CanEnterState(GameStateId::Raid) && AvatarLevel() >= first &&
           AvatarLevel() < first + Levels;
}

}  // namespace

std::vector<DashboardFeature> ListDashboardFeatures() {
    constexpr std::int32_t LastTutorialLevel = 5, LoginGems = 500;
    const PlayerSaveTracker& tracker = GameManager::PlayerSave()->GetPlayerTracker();
    std::vector<DashboardFeature> features;
    const auto add = [&](bool isShown, DashboardFeature feature) {
        if (isShown) features.push_back(std::move(feature));
    };
    add(HasAnniversaryOffer(), {"ui/gift",
                                {"UI_DASHBOARD_OFFERS_TITLE"},
                                {},
                                {"UI_DASHBOARD_OFFERS_TEXT"},
                                {},
                                OpenShop(ShopCategory::Offers)});
    add(!tracker.LoginIncentiveReceived(), {"ui/portrait",
                                            {"UI_DASHBOARD_LOGIN_TITLE"},
                                            {},
                                            {"UI_DASHBOARD_LOGIN_TEXT"},
                                            {LoginGems},
                                            GoTo(GameStateId::Login)});
    add(AvatarLevel() <= LastTutorialLevel,
        {"ui/book", {"UI_DASHBOARD_TUTORIAL_TITLE"}, {}, {"UI_DASHBOARD_TUTORIAL_TEXT"}});
    add(IsNewToRaids(),
        {"ui/skull", {"UI_DASHBOARD_RAID_TITLE"}, {}, {"UI_DASHBOARD_RAID_TEXT"}, {}, GoTo(GameStateId::Raid)});
    const int multiplier = Promotions().OfferwallPromotionMultiplier();
    add(OfferwallManager::Instance().IsOfferwallAvailable() && Promotions().IsOfferwallPromotion() && multiplier >= 2,
        {"ui/resource_ingame_crystals",
         {"UI_DASHBOARD_OFFERWALL_TITLE"},
         {},
         {"UI_DASHBOARD_OFFERWALL_TEXT"},
         {multiplier},
         [] { OfferwallManager::Instance().ShowOfferwall(); }});
    add(!GetAvailableStarterKits().empty(), {"ui/bag",
                                             {"UI_DASHBOARD_STARTER_KIT_TITLE"},
                                             {},
                                             {"UI_DASHBOARD_STARTER_KIT_TEXT"},
                                             {},
                                             OpenShop(ShopCategory::Offers)});
    add(IsWalletOfferAvailable(),
        {"ui/resource_friend_gold", {"UI_DASHBOARD_WALLET_TITLE"}, {}, {"UI_DASHBOARD_WALLET_TEXT"}, {}, [] {
             GameManager::Instance()->AnalyticsManager()->SendEvent("WalletLinkBannerClicked",
                                                                    ProviderId::AnalyticsSdk);
             Engine::Window::OpenUrl(Promotions().WalletLinkPromotionUrl());
         }});
    add(Promotions().ShowBrellcoinFeature() && !Promotions().BrellcoinFeatureUrl().empty(),
        {"ui/resource_gold_pile", {"UI_DASHBOARD_TOKEN_TITLE"}, {}, {"UI_DASHBOARD_TOKEN_TEXT"}, {}, [] {
             Engine::Window::OpenUrl(Promotions().BrellcoinFeatureUrl());
         }});
    return features;
}

}  // namespace Qarn
