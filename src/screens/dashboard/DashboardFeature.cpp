/*
 * Works out which banners the home screen can offer the player at this moment, what they say and
 * where a tap leads. ListDashboardFeatures goes through a fixed series of checks on the save, the
 * managers and the remote config, and the order of those checks is the order of the banners.
 * Banners for invasions, assaults, clan quests and raids borrow from the modes in DashboardMode,
 * so that a banner and the button of the same mode agree on what is open or locked. The functions
 * stored in a banner run later, at a tap or once a second, and ask the managers again at that
 * time.
 */
#include "screens/dashboard/DashboardFeature.h"

#include <fmt/format.h>

#include <algorithm>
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
#include "engine/draw/Sprite.h"
#include "engine/platform/Window.h"
#include "localization/FormatUtils.h"
#include "localization/LocalizationManager.h"
#include "map/AssaultManager.h"
#include "map/InvasionManager.h"
#include "network/DefaultApiServer.h"
#include "network/LoginManager.h"
#include "save/PlayerSaveData.h"
#include "screens/dashboard/DashboardMode.h"
#include "screens/dashboard/DashboardNews.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/NewShopGameStateData.h"
#include "shop/ads/OfferwallManager.h"
#include "shop/offers/StarterKits.h"
#include "shop/offers/TimedOfferManager.h"
#include "shop/offers/WalletOffer.h"

namespace Qarn {

using Brimwick::LocTextConfig;

namespace {

const PromotionRemoteConfig& Promotions() { return RemoteConfigManager::Instance().PromotionRemoteConfig(); }

// A text that is in the player's language already.
LocTextConfig Verbatim(Engine::TextArgument text) { return {"UI_DASHBOARD_FEATURE_TEXT", {std::move(text)}}; }

// Only the id is kept in the function. The game manager is looked up at the tap, not when the
// banner is built.
std::function<void()> GoTo(GameStateId id) {
    return [id] { GameManager::Instance()->ChangeGameState(id); };
}

// The place can be of any type from which NewShopGameStateData can be made: the callers here pass
// a shop category, a chest id and an offer type. The data is made anew at each tap.
std::function<void()> OpenShop(auto place) {
    return [place] {
        GameManager::Instance()->ChangeGameState(GameStateId::Shop, std::make_shared<NewShopGameStateData>(place));
    };
}

// Without an address the result is an empty function, and DashboardFeatures then makes the
// banner's button not interactable instead of opening nothing.
std::function<void()> OpenPage(std::string url) {
    if (url.empty()) return {};
    return [url = std::move(url)] { Engine::Window::OpenUrl(url); };
}

// One offer that can still be bought is enough, since the banner leads to the offers in general
// and not to a single one.
bool HasAnniversaryOffer() {
    const TimedOfferManager& offers = *GameManager::Instance()->TimedOfferManager();
    return std::ranges::any_of(AnniversaryOffers, [&](const char* id) { return offers.IsOfferPurchasable(id); });
}

// Who signs in for the first time gets gems.
bool CanSignIn() {
    // Without a server the first condition holds, so then only the save decides whether the
    // incentive is still to be had.
    const DefaultApiServer* server = GameManager::Instance()->ApiServer();
    return !(server && server->IsInChina()) && !PlayerSave().GetPlayerTracker().LoginIncentiveReceived();
}

bool IsNewToRaids() {
    // The banner stays for this many levels from the first one that opens the raid. If that is
    // level 20, it shows from 20 to 29 and is gone at 30.
    constexpr std::int32_t Levels = 10;
    const std::int32_t first =
        Configuration().RaidsData().GetRequiredAvatarLevel(RaidDifficulty::Easy, RaidTier::Specific);
    return GameManager::Instance()->CanEnterState(GameStateId::Raid) && AvatarLevel() >= first &&
           AvatarLevel() < first + Levels;
}

// The mode is built at the tap and not with the banner, so the tap does what fits that moment: it
// opens the current raid, or a message if there is none or the level is too low.
void OpenSpecificRaid() { GetRaidsMode(RaidTier::Specific).open(); }

// The clan chest gives the best reason to join a clan, until the player has opened the first one.
bool IsNewToClanChests() {
    // Opening the chest once raises its count above 0 and ends the banner for good, whether or not
    // the player stays in a clan.
    return GameManager::Instance()->CanEnterState(GameStateId::Clans) &&
           PlayerSave().GetChestsSaveData().GetChestOpenedFrequency(ChestId::CLAN_TOKEN_1) == 0;
}

void OpenClanChest() {
    // Membership is checked at the tap, so a player who joins while the banner is up gets to the
    // chest and not to the clans again. The null check has to come before Clans() is asked.
    const bool isMember = GameManager::Instance()->ClanManager() && Clans().HasJoinedClan();
    isMember ? OpenShop(ChestId::CLAN_TOKEN_1)() : GoTo(GameStateId::Clans)();
}

// An event can end between two questions, so these two ask for it again.
std::optional<DashboardFeature> Invasion() {
    const std::optional<DashboardMode> mode = GetInvasionMode();
    InvasionManager& invasions = *GameManager::Instance()->InvasionManager();
    const GameConfigs::LibInvasion* active = invasions.GetActiveInvasion();
    // A running invasion goes before an announced one. GetInvasionMode chooses in the same way, so
    // the texts and the tap belong to the same event.
    const GameConfigs::LibInvasion* invasion = active ? active : invasions.GetUpcomingInvasion();
    if (!mode || !invasion) return std::nullopt;
    // A running invasion can advertise its chest instead of itself. A required level above 0 marks
    // a mode that Locked has changed, and its open function then explains the level; otherwise the
    // tap goes straight to the chest in the shop.
    if (active && active->IsChestAd()) {
        return DashboardFeature{.picture = "banners/" + active->chestAdImage,
                                .title = {active->chestAdTitleKey},
                                .text = {active->chestAdTextKey},
                                .navigate = mode->requiredLevel > 0 ? mode->open : OpenShop(active->chestId)};
    }
    DashboardFeature feature{.picture = "banners/" + invasion->dashboardFeatureImage,
                             .title = {"UI_DASHBOARD_SPECIAL_EVENT_TITLE"},
                             .subtitle = {invasion->titleKey},
                             .text = {"UI_DASHBOARD_SPECIAL_EVENT_TEXT"},
                             .navigate = mode->open};
    // Before the start, the time left until then takes the place of the text, because
    // DashboardFeatures prefers a countdown to a text. The lambda refers to the manager, which
    // therefore has to outlive the banner.
    if (!active) {
        feature.title = {"UI_DASHBOARD_SPECIAL_EVENT_UPCOMING_TITLE"};
        feature.countdown = [&invasions] {
            return Verbatim(FormatUtils::FormatTimeSpan(invasions.GetTimeUntilInvasion()));
        };
    }
    return feature;
}

LocTextConfig DescribeAssault() {
    const AssaultManager& assaults = Assaults();
    const Engine::TimeSpan passed = assaults.GetTimeFromAssaultStart(), left = assaults.GetTimeLeftFromAssault();
    // No time left means that the assault itself is over, and what counts now is how long the
    // shard shop stays open. When that has ended too, the text is empty.
    if (left <= Engine::TimeSpan()) {
        const Engine::TimeSpan forShop = assaults.GetTimeLeftFromClearance();
        if (forShop <= Engine::TimeSpan()) return Verbatim("");
        return {"UI_SHOPLAYER_TIME_LEFT", {FormatUtils::FormatTimeSpan(forShop)}};
    }
    // Less than one whole day left is called the last day, without numbers.
    if (left.Days() < 1) return {"UI_ASSAULT_LAST_DAY"};
    // Example: 2 days 5:00:00 have passed and 4 days 18:59:59 are left. With the extra second the
    // sum is 7 days, so this is day 3 of 7. Without it the sum would be 6 days 23:59:59, and the
    // total would read 6.
    const Engine::TimeSpan all = passed + left + Engine::TimeSpan::FromSeconds(1);  // the clock may tick between them
    return {"UI_ASSAULT_DAY_X_OF_Y", {passed.Days() + 1, all.Days()}};
}

std::optional<DashboardFeature> Assault() {
    const std::optional<DashboardMode> mode = GetAssaultMode();
    AssaultManager& assaults = Assaults();
    // The shard shop stays open after the assault has ended, so asking for the shop covers both
    // the fight and the time for converting shards.
    const GameConfigs::LibAssault* current = assaults.GetActiveShardShop();
    const GameConfigs::LibAssault* assault = current ? current : assaults.GetUpcomingAssault();
    // A mode alone isn't enough. GetAssaultMode also returns one for leftovers of an earlier
    // assault, when there may be neither an open shop nor an upcoming assault to write about.
    if (!mode || !assault) return std::nullopt;
    DashboardFeature feature{.picture = "banners/" + assault->dashboardFeatureImage,
                             .title = {"UI_DASHBOARD_SPECIAL_EVENT_TITLE"},
                             .subtitle = {assault->titleKey},
                             .navigate = mode->open,
                             .countdown = DescribeAssault};
    if (current && !assaults.GetActiveAssault()) {
        feature.title = {"UI_ASSAULTS_EVENT_OVER_TITLE"};
        feature.subtitle = {"UI_SHARDS_FORGE_CONVERT_TITLE"};  // there is time left for that
    }
    if (!current) {
        // DescribeAssault speaks of a running or finished assault, so an upcoming one gets a
        // countdown to its start instead.
        feature.title = {"UI_DASHBOARD_SPECIAL_EVENT_UPCOMING_TITLE"};
        feature.countdown = [&assaults] {
            return Verbatim(FormatUtils::FormatTimeSpan(assaults.GetTimeUntilAssault()));
        };
    }
    return feature;
}

// Each season has a picture of its own.
DashboardFeature Quests(const DashboardMode& mode) {
    // The header isn't checked here. Call this only when GetClanQuestsMode has just returned a
    // mode, since it does so only with an active header. A season with configuration 3 uses the
    // picture banners/clan_quests_3.
    const ClanQuestsAddress& season = GameManager::Instance()->ClanQuestsManager()->ActiveHeader()->address;
    return {.picture = fmt::format("banners/clan_quests_{}", season.configuration),
            .title = {"UI_MENU_CLAN_QUESTS"},
            .subtitle = mode.title,
            .text = {"UI_DASHBOARD_CLAN_QUESTS_TEXT"},
            .navigate = mode.open};
}

DashboardFeature News(const DashboardNews& news) {
    const GameLanguage language = LocalizationManager::Instance().GetCurrentLanguage();
    const auto write = [&](const LanguageTexts& texts) {
        const std::string text = TextIn(language, texts);
        // An empty text must become a config without a key, because that is what makes
        // DashboardFeatures leave the line out. Verbatim would give it a key and keep an empty
        // line.
        return text.empty() ? LocTextConfig{} : Verbatim(text);
    };
    return {.picture = news.featureImage,
            .title = write(news.titles),
            .subtitle = write(news.subtitles),
            .navigate = OpenPage(TextIn(language, news.urls))};
}

}  // namespace

std::vector<DashboardFeature> ListDashboardFeatures(const DashboardNews* news) {
    constexpr std::int32_t FirstLevelAfterTutorial = 6;
    std::vector<DashboardFeature> features;
    // The banner is an argument, so it is built even if the condition is false, and whatever it
    // reads must be valid in either case. Quests and News need a header or a record, so they stand
    // behind an if. A banner whose picture can't be found is dropped silently.
    const auto add = [&](bool isShown, DashboardFeature feature) {
        if (isShown && Engine::Sprite::Find(feature.picture)) features.push_back(std::move(feature));
    };
    add(HasAnniversaryOffer(), {.picture = "banners/anniversary",
                                .title = {"UI_DASHBOARD_OFFERS_TITLE"},
                                .text = {"UI_DASHBOARD_OFFERS_TEXT"},
                                .navigate = OpenShop(ShopCategory::Offers)});
    add(CanSignIn(), {.picture = "banners/login",
                      .title = {"UI_DASHBOARD_LOGIN_TITLE"},
                      .text = {"UI_DASHBOARD_LOGIN_TEXT", {LoginManager::LOGIN_INCENTIVE}},
                      .navigate = GoTo(GameStateId::Login)});
    // It has no navigate function, so it only informs. It shows up to level 5.
    add(AvatarLevel() < FirstLevelAfterTutorial, {.picture = "banners/tutorial",
                                                  .title = {"UI_DASHBOARD_TUTORIAL_TITLE"},
                                                  .text = {"UI_DASHBOARD_TUTORIAL_TEXT"}});
    for (const auto& event : {Invasion(), Assault()}) {
        if (event) add(true, *event);
    }
    add(IsNewToClanChests(), {.picture = "banners/clan_chest",
                              .title = {"UI_DASHBOARD_CLAN_CHEST_TITLE"},
                              .text = {"UI_DASHBOARD_CLAN_CHEST_TEXT"},
                              .navigate = OpenClanChest});
    if (const auto quests = GetClanQuestsMode()) add(true, Quests(*quests));
    add(IsNewToRaids(), {.picture = "banners/raid",
                         .title = {"UI_DASHBOARD_RAID_TITLE"},
                         .text = {"UI_DASHBOARD_RAID_TEXT"},
                         .navigate = OpenSpecificRaid});
    // Read once, so that the condition, the text and the badge use the same number. A multiplier
    // of 2 gives the badge 2x; below 2 there is no gain to announce.
    const int multiplier = Promotions().OfferwallPromotionMultiplier();
    add(OfferwallManager::Instance().IsOfferwallAvailable() && Promotions().IsOfferwallPromotion() && multiplier >= 2,
        {.picture = "banners/offerwall",
         .title = {"UI_DASHBOARD_OFFERWALL_TITLE"},
         .text = {"UI_DASHBOARD_OFFERWALL_TEXT", {multiplier}},
         .badge = fmt::format("{}x", multiplier),
         .navigate = [] { OfferwallManager::Instance().ShowOfferwall(); }});
    add(!GetAvailableStarterKits().empty(), {.picture = "banners/starter_kit",
                                             .title = {"UI_DASHBOARD_STARTER_KIT_TITLE"},
                                             .text = {"UI_DASHBOARD_STARTER_KIT_TEXT"},
                                             .navigate = OpenShop(OfferType::StarterKit)});
    add(IsWalletOfferAvailable(), {.picture = "banners/wallet",
                                   .title = {"UI_DASHBOARD_WALLET_TITLE"},
                                   .text = {"UI_DASHBOARD_WALLET_TEXT"},
                                   .navigate = [] {
                                       // The event is sent before the browser opens. The address
                                       // is read at the tap, whereas the token banner below keeps
                                       // the one from when it was built.
                                       GameManager::Instance()->AnalyticsManager()->SendEvent("WalletLinkBannerClicked",
                                                                                              ProviderId::AnalyticsSdk);
                                       Engine::Window::OpenUrl(Promotions().WalletLinkPromotionUrl());
                                   }});
    add(Promotions().ShowBrellcoinFeature() && !Promotions().BrellcoinFeatureUrl().empty(),
        {.picture = "banners/token",
         .title = {"UI_DASHBOARD_TOKEN_TITLE"},
         .text = {"UI_DASHBOARD_TOKEN_TEXT"},
         .navigate = OpenPage(Promotions().BrellcoinFeatureUrl())});
    // News come last, and only once they have been loaded. The home screen asks for the list again
    // when they arrive.
    if (news && news->isActive && Promotions().ShowNewsFeature()) add(true, News(*news));
    return features;
}

}  // namespace Qarn
