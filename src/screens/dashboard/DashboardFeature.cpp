#include "screens/dashboard/DashboardFeature.h"

#include <algorithm>
#include <array>
#include <memory>
#include <utility>

#include "analytics/AnalyticsManager.h"
#include "clans/ClanManager.h"
#include "clans/ClanQuestsManager.h"
#include "config/LibAssaultsData.h"
#include "config/LibInvasionsData.h"
#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "config/remote/RemoteConfigManager.h"
#include "engine/platform/Window.h"
#include "localization/FormatUtils.h"
#include "localization/LocalizationManager.h"
#include "map/AssaultManager.h"
#include "map/EventSchedules.h"
#include "map/InvasionManager.h"
#include "map/RaidGameStateData.h"
#include "save/PlayerSaveData.h"
#include "screens/dashboard/DashboardMode.h"
#include "screens/dashboard/DashboardNews.h"
#include "shell/GameManager.h"
#include "shop/NewShopGameStateData.h"
#include "shop/ads/OfferwallManager.h"
#include "shop/offers/StarterKits.h"
#include "shop/offers/TimedOfferManager.h"
#include "shop/offers/WalletOffer.h"

namespace Qarn {

using Brimwick::LocTextConfig;

namespace {

// Beginners see only the first banner, which tells what lies ahead.
constexpr std::int32_t LastTutorialLevel = 5;

std::int32_t AvatarLevel() { return GameManager::PlayerSave()->GetAvatarSaveData().GetAvatarLevel(); }
const PromotionRemoteConfig& Promotions() { return RemoteConfigManager::Instance().PromotionRemoteConfig(); }

std::function<void()> GoTo(GameStateId id) {
    return [id] { GameManager::Instance()->ChangeGameState(id); };
}

std::function<void()> OpenShop(auto place) {
    return [place] {
        GameManager::Instance()->ChangeGameState(GameStateId::Shop, std::make_shared<NewShopGameStateData>(place));
    };
}

std::function<void()> OpenPage(std::string url) {
    if (url.empty()) return {};
    return [url = std::move(url)] { Engine::Window::OpenUrl(url); };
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

void OpenSpecificRaid() {
    const GameConfigs::LibRaid* raid =
        GameManager::Instance()->LibraryManager()->RaidsData().GetCurrentRaid(RaidTier::Specific, ServerTime());
    GameManager::Instance()->ChangeGameState(GameStateId::Raid,
                                             raid ? std::make_shared<RaidGameStateData>(*raid) : nullptr);
}

// The clan chest gives the best reason to join a clan, until the player has opened the first one.
bool IsNewToClanChests() {
    return GameManager::Instance()->CanEnterState(GameStateId::Clans) && AvatarLevel() > LastTutorialLevel &&
           GameManager::PlayerSave()->GetChestsSaveData().GetChestOpenedFrequency(ChestId::CLAN_TOKEN_1) == 0;
}

void OpenClanChest() {
    const bool isMember =
        GameManager::Instance()->ClanManager() && GameManager::Instance()->ClanManager()->HasJoinedClan();
    isMember ? OpenShop(ChestId::CLAN_TOKEN_1)() : GoTo(GameStateId::Clans)();
}

// An event can end between two questions, so these two ask for it again.
std::optional<DashboardFeature> Invasion() {
    const std::optional<DashboardMode> mode = GetInvasionMode();
    InvasionManager& invasions = *GameManager::Instance()->InvasionManager();
    const GameConfigs::LibInvasion* active = invasions.GetActiveInvasion();
    const GameConfigs::LibInvasion* invasion = active ? active : invasions.GetUpcomingInvasion();
    if (!mode || !invasion) return std::nullopt;
    if (active && active->IsChestAd()) {
        return DashboardFeature{.picture = "ui/" + active->chestAdImage,
                                .title = {active->chestAdTitleKey},
                                .text = {active->chestAdTextKey},
                                .navigate = OpenShop(active->chestId)};
    }
    DashboardFeature feature{.picture = "ui/" + invasion->dashboardFeatureImage,
                             .title = {"UI_DASHBOARD_SPECIAL_EVENT_TITLE"},
                             .subtitle = {invasion->titleKey},
                             .text = {"UI_DASHBOARD_SPECIAL_EVENT_TEXT"},
                             .navigate = mode->open};
    if (!active) {
        feature.title = {"UI_DASHBOARD_SPECIAL_EVENT_UPCOMING_TITLE"};
        feature.countdown = [&invasions] {
            return LocTextConfig{"UI_RAID_TIME_NEXT", {FormatUtils::FormatTimeSpan(invasions.GetTimeUntilInvasion())}};
        };
    }
    return feature;
}

LocTextConfig DescribeAssault() {
    const AssaultManager& assaults = *GameManager::Instance()->AssaultManager();
    const Engine::TimeSpan passed = assaults.GetTimeFromAssaultStart(), left = assaults.GetTimeLeftFromAssault();
    if (left <= Engine::TimeSpan()) {
        return {"UI_SHOPLAYER_TIME_LEFT", {FormatUtils::FormatTimeSpan(assaults.GetTimeLeftFromClearance())}};
    }
    if (left.Days() < 1) return {"UI_ASSAULT_LAST_DAY"};
    const Engine::TimeSpan all = passed + left + Engine::TimeSpan::FromSeconds(1);  // the clock may tick between them
    return {"UI_ASSAULT_DAY_X_OF_Y", {passed.Days() + 1, all.Days()}};
}

std::optional<DashboardFeature> Assault() {
    const std::optional<DashboardMode> mode = GetAssaultMode();
    AssaultManager& assaults = *GameManager::Instance()->AssaultManager();
    const GameConfigs::LibAssault* current = assaults.GetActiveShardShop();
    const GameConfigs::LibAssault* assault = current ? current : assaults.GetUpcomingAssault();
    if (!mode || !assault) return std::nullopt;
    DashboardFeature feature{.picture = "ui/" + assault->dashboardFeatureImage,
                             .title = {"UI_DASHBOARD_SPECIAL_EVENT_TITLE"},
                             .subtitle = {assault->titleKey},
                             .navigate = mode->open,
                             .countdown = DescribeAssault};
    if (!current) {
        feature.title = {"UI_DASHBOARD_SPECIAL_EVENT_UPCOMING_TITLE"};
        feature.countdown = [&assaults] {
            return LocTextConfig{"UI_RAID_TIME_NEXT", {FormatUtils::FormatTimeSpan(assaults.GetTimeUntilAssault())}};
        };
    }
    return feature;
}

DashboardFeature Quests(const DashboardMode& mode) {
    const ClanQuestsManager& quests = *GameManager::Instance()->ClanQuestsManager();
    return {
        .picture = mode.icon,
        .title = {"UI_MENU_CLAN_QUESTS"},
        .subtitle = {"UI_DASHBOARD_NEWS", {quests.SetupData().GetSeasonNameForAddress(quests.ActiveHeader()->address)}},
        .text = {"UI_DASHBOARD_CLAN_QUESTS_TEXT"},
        .navigate = mode.open};
}

DashboardFeature News(const DashboardNews& news) {
    const GameLanguage language = LocalizationManager::Instance().GetCurrentLanguage();
    const auto write = [&](const LanguageTexts& texts) {
        const std::string text = TextIn(language, texts);
        return text.empty() ? LocTextConfig{} : LocTextConfig{"UI_DASHBOARD_NEWS", {text}};
    };
    return {.picture = news.featureImage,
            .title = write(news.titles),
            .text = write(news.subtitles),
            .navigate = OpenPage(TextIn(language, news.urls))};
}

}  // namespace

std::vector<DashboardFeature> ListDashboardFeatures(const DashboardNews* news) {
    constexpr std::int32_t LoginGems = 500;
    const bool isBeginner = AvatarLevel() <= LastTutorialLevel;
    std::vector<DashboardFeature> features;
    const auto add = [&](bool isShown, DashboardFeature feature) {
        if (isShown) features.push_back(std::move(feature));
    };
    add(HasAnniversaryOffer(), {.picture = "ui/gift",
                                .title = {"UI_DASHBOARD_OFFERS_TITLE"},
                                .text = {"UI_DASHBOARD_OFFERS_TEXT"},
                                .navigate = OpenShop(ShopCategory::Offers)});
    add(!isBeginner && !GameManager::PlayerSave()->GetPlayerTracker().LoginIncentiveReceived(),
        {.picture = "ui/portrait",
         .title = {"UI_DASHBOARD_LOGIN_TITLE"},
         .text = {"UI_DASHBOARD_LOGIN_TEXT", {LoginGems}},
         .navigate = GoTo(GameStateId::Login)});
    add(isBeginner,
        {.picture = "ui/book", .title = {"UI_DASHBOARD_TUTORIAL_TITLE"}, .text = {"UI_DASHBOARD_TUTORIAL_TEXT"}});
    for (const auto& event : {Invasion(), Assault()}) {
        if (event) features.push_back(*event);
    }
    add(IsNewToClanChests(), {.picture = "ui/chest_iron",
                              .title = {"UI_DASHBOARD_CLAN_CHEST_TITLE"},
                              .text = {"UI_DASHBOARD_CLAN_CHEST_TEXT"},
                              .navigate = OpenClanChest});
    if (const auto quests = GetClanQuestsMode()) features.push_back(Quests(*quests));
    add(IsNewToRaids(), {.picture = "ui/skull",
                         .title = {"UI_DASHBOARD_RAID_TITLE"},
                         .text = {"UI_DASHBOARD_RAID_TEXT"},
                         .navigate = OpenSpecificRaid});
    const int multiplier = Promotions().OfferwallPromotionMultiplier();
    add(OfferwallManager::Instance().IsOfferwallAvailable() && Promotions().IsOfferwallPromotion() && multiplier >= 2,
        {.picture = "ui/resource_ingame_crystals",
         .title = {"UI_DASHBOARD_OFFERWALL_TITLE"},
         .text = {"UI_DASHBOARD_OFFERWALL_TEXT", {multiplier}},
         .navigate = [] { OfferwallManager::Instance().ShowOfferwall(); }});
    add(!isBeginner && !GetAvailableStarterKits().empty(), {.picture = "ui/bag",
                                                            .title = {"UI_DASHBOARD_STARTER_KIT_TITLE"},
                                                            .text = {"UI_DASHBOARD_STARTER_KIT_TEXT"},
                                                            .navigate = OpenShop(ShopCategory::Offers)});
    add(IsWalletOfferAvailable(), {.picture = "ui/resource_friend_gold",
                                   .title = {"UI_DASHBOARD_WALLET_TITLE"},
                                   .text = {"UI_DASHBOARD_WALLET_TEXT"},
                                   .navigate = [] {
                                       GameManager::Instance()->AnalyticsManager()->SendEvent("WalletLinkBannerClicked",
                                                                                              ProviderId::AnalyticsSdk);
                                       Engine::Window::OpenUrl(Promotions().WalletLinkPromotionUrl());
                                   }});
    add(Promotions().ShowBrellcoinFeature() && !Promotions().BrellcoinFeatureUrl().empty(),
        {.picture = "ui/resource_gold_pile",
         .title = {"UI_DASHBOARD_TOKEN_TITLE"},
         .text = {"UI_DASHBOARD_TOKEN_TEXT"},
         .navigate = OpenPage(Promotions().BrellcoinFeatureUrl())});
    if (news && news->isActive && !isBeginner && Promotions().ShowNewsFeature()) features.push_back(News(*news));
    return features;
}

}  // namespace Qarn
