/*
 * Lets players watch video ads for rewards, within daily limits, once they have given consent.
 * Init asks for consent where it is required, and UseConsent then creates the ad provider and
 * tells other services. PlayAd plays one ad and hands a finished one to Reward, which pays into
 * the save or keeps the ad in unpaid_ until the next Init. Two flags are shared along the way:
 * isAskingForConsent_ keeps the start waiting while a form is open, and isPresenting_ blocks a
 * second ad while one runs.
 */
#include "shop/ads/VideoAdManager.h"

#include <exception>
#include <utility>

#include "analytics/AnalyticsManager.h"
#include "clans/ClanQuestsArenas.h"
#include "config/LibConstantsData.h"
#include "config/LibraryManager.h"
#include "config/remote/RemoteConfigManager.h"
#include "engine/base/EnumRows.h"
#include "engine/base/Errors.h"
#include "engine/scene/Component.h"
#include "framework/Logging.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using Engine::AdConsent, Engine::AdResult, Engine::Promise;

namespace {

const VideoAdRemoteConfig& Limits() { return RemoteConfigManager::Instance().VideoAdRemoteConfig(); }
const GameConfigs::LibVideoAdData& EnergyAds() { return Configuration().ConstantsData().LibVideoAdData(); }

// Ties an ad type to the save's daily counter and to its limit. The limit is a function, so the
// configuration is read at each call and not when the table is built.
struct Kind {
    VideoAdType type;
    DailyQuotaType counter;
    std::int32_t (*limit)();  // for each day
};
constexpr Kind Kinds[] = {
    {VideoAdType::VIDEO_CHEST, DailyQuotaType::VIDEO_AD_CHEST, [] { return Limits().MaxAdsPerDay(); }},
    {VideoAdType::ENERGY, DailyQuotaType::ENERGY_BY_VIDEO_ADS, [] { return EnergyAds().EnergyVideoAdQuota(); }},
    {VideoAdType::REDUCE_ENEMY_STRENGTH, DailyQuotaType::REDUCE_ENEMY_STRENGTH_BY_VIDEO_AD,
     [] { return Limits().ReduceEnemyStrengthMaxAdsPerDay(); }},
    {VideoAdType::CLAN_QUEST_ARENA_REFRESH, DailyQuotaType::CLAN_ARENA_VIDEO_AD_REFRESH,
     [] { return Limits().MaxCQArenaAdsPerDay(); }},
    {VideoAdType::BATTLE_DECK, DailyQuotaType::BATTLE_DECK, [] { return Limits().MaxBattleDeckAdsPerDay(); }},
};
static_assert(Engine::Enum::HasRowForEach(Kinds, &Kind::type));

// Uses the enum's value as an index, so the rows of Kinds must stand in the order of VideoAdType.
const Kind& Of(VideoAdType type) { return Kinds[static_cast<std::size_t>(type)]; }

void Log(const char* command, VideoAdType type, std::string_view result = "") {
    const std::string name(Engine::Enum::Name(type));
    // Without a result the type is target1. With one, the result takes that place and the type
    // moves to target2.
    if (result.empty()) return PlayerLogEntries::Add({.command = command, .target1 = name});
    PlayerLogEntries::Add({.command = command, .target1 = std::string(result), .target2 = name});
}

void Report(const char* event, VideoAdType type) {
    GameManager::Instance()->AnalyticsManager()->SendEvent(
        event, {{"video_ad_played_type", std::string(Engine::Enum::Name(type))}}, ProviderId::AnalyticsSdk);
}

}  // namespace

// --- Start

Promise<> VideoAdManager::Init(Engine::Component& routineHolder) {
    isAskingForConsent_ = false;  // the player can log in several times
    // The list is emptied before the loop, because Reward puts an ad back into unpaid_ if its
    // owner still isn't the one logged in. Looping over unpaid_ itself would break when it grows.
    for (Watched& ad : std::exchange(unpaid_, {})) Reward(std::move(ad));
    routineHolder_ = &routineHolder;
    const Promise<> started;
    // Two sides can resolve the promise: the end of the consent step, even after an error, and the
    // timer in StopWaiting. Both check IsSettled first, so the later one does nothing.
    HandleGdprConsent().Finally([started] {
        if (!started.IsSettled()) started.Resolve();
    });
    routineHolder.StartRoutine(StopWaiting(started));
    return started;
}

Engine::Routine VideoAdManager::StopWaiting(Promise<> started) {
    co_await Engine::RealSeconds(LongestStart);
    // If a form is open when the time is up, the player needs longer to answer, so the end of
    // HandleGdprConsent resolves the promise instead.
    if (!started.IsSettled() && !isAskingForConsent_) started.Resolve();
}

// An error keeps nobody out of the game.
Promise<> VideoAdManager::HandleGdprConsent() {
    try {
        if (co_await AdConsent::Instance().Update() == AdConsent::Status::Required) {
            // Set only once a form is needed, so that a slow Update still counts against
            // LongestStart.
            isAskingForConsent_ = true;
            co_await AdConsent::Instance().ShowForm();
        }
    } catch (const std::exception& error) {
        Brimwick::Logging::LogWarningFormat("The player can't be asked for consent: {0}", error.what());
    }
    isAskingForConsent_ = false;
    // Runs after an error too, and then goes by the consent that AdConsent has at that time.
    UseConsent();
}

void VideoAdManager::UseConsent() {
    if (!AdConsent::Instance().IsGiven()) return ConsentWithdrawn();
    if (!routineHolder_) return;
    // The provider is created once and kept for later logins, so AdLoaded is connected to it a
    // single time. If consent is withdrawn it stays, and IsAdsReady checks the consent itself.
    if (!provider_) provider_.emplace(*routineHolder_).Loaded.Add(this, [this] { AdLoaded(); });
    ConsentGiven();
}

bool VideoAdManager::ShowGdprButton() const {
    const AdConsent::Status status = AdConsent::Instance().GetStatus();
    return status == AdConsent::Status::Required || status == AdConsent::Status::Obtained;
}

// A form that can't be shown changes nothing.
Promise<> VideoAdManager::UpdateGdprConsent() {
    // Tests and sets the flag in one step: a second call while a form is open, or while Init is
    // asking, returns at once.
    if (std::exchange(isAskingForConsent_, true)) co_return;
    const Promise<> answered = AdConsent::Instance().ShowForm();
    // Waits for the end of the form without failing on its error, so that the flag is cleared in
    // either case. The error is taken out and reported afterwards.
    co_await answered.WhenSettled();
    isAskingForConsent_ = false;
    if (auto error = answered.TakeError()) Engine::ReportError(std::move(error));
    UseConsent();
}

// --- Ads

bool VideoAdManager::IsAdsReady(VideoAdType type) const {
    return !isPresenting_ && provider_ && AdConsent::Instance().IsGiven() && provider_->IsAvailable(type);
}

Engine::TimeSpan VideoAdManager::ChestCooldown() {
    const Engine::TimeSpan left = PlayerSave().GetVideoAdData().GetCooldownTime() - Now();
    // One that lasts longer was set while the server's clock was wrong.
    return left <= Engine::TimeSpan::FromSeconds(Limits().AdCooldownInSeconds()) ? left : Engine::TimeSpan();
}

std::int32_t VideoAdManager::GetRemainingAds(VideoAdType type) const {
    // Falls below zero if the configured limit drops under what was already watched today, so
    // callers should test for more than zero.
    return Of(type).limit() - PlayerSave().GetQuotaSaveData().GetDailyCount(Of(type).counter, Now().Date());
}

bool VideoAdManager::IsQualified(VideoAdType type) const {
    if (type == VideoAdType::VIDEO_CHEST && ChestCooldown() > Engine::TimeSpan()) return false;
    return GetRemainingAds(type) > 0 && IsAdsReady(type);
}

Promise<> VideoAdManager::PlayAd(VideoAdType type) {
    // Checks only whether an ad can start. The daily limit and the chest's cooldown are left to
    // IsQualified, which the caller has to ask first.
    if (!IsAdsReady(type)) {
        Log("AdWouldLikeShowButNoFill", type);
        co_return;
    }
    // Taken before the wait, because another account may be logged in when the ad ends, and the
    // reward belongs to the one who started it.
    const std::string accountId = PlayerSave().AccountId();
    playedType_ = type;
    isPresenting_ = true;
    PresentingChanged(true);
    Log("AdShow", type);
    Report("video_ad_played", type);
    const AdResult result = co_await provider_->Play(type);
    // Indexed by the value of AdResult, so the names must keep the order of that enum.
    constexpr const char* Names[] = {"FAILED", "CLOSED", "FINISHED"};
    Log("AdResult", type, Names[static_cast<int>(result)]);
    // Cleared before the reward is given, so that listeners of onAdSuccess no longer find an ad
    // being presented.
    isPresenting_ = false;
    PresentingChanged(false);
    if (result != AdResult::Finished) co_return;
    Report("video_ad_finished", type);
    Reward({type, accountId});
}

void VideoAdManager::Reward(Watched ad) {
    // Both must hold: the save can be changed now, and it is that of the account that watched.
    // Otherwise the ad waits for the next Init, which raises onAdSuccess then.
    const bool isOwnerHere = AccountManager::CanChangePlayerSave() && PlayerSave().AccountId() == ad.accountId;
    if (!isOwnerHere) return unpaid_.push_back(std::move(ad));
    GiveVideoAdReward(ad.type);
    onAdSuccess(ad.type);
}

void VideoAdManager::GiveVideoAdReward(VideoAdType type) {
    const GlobalNotifier::Hold hold;
    PlayerSaveData& save = PlayerSave();
    if (type == VideoAdType::VIDEO_CHEST) {
        save.GetChestsSaveData().AddChest(ChestId::VIDEO, 1);
        // The cooldown starts with the reward, so an ad that was closed early doesn't start one.
        save.GetVideoAdData().BeginCooldown(Limits().AdCooldownInSeconds());
    } else if (type == VideoAdType::ENERGY) {
        save.AddCurrency(CurrencyType::Energy, EnergyAds().EnergyVideoAdRewardAmount(), "EnergyFromVideoAd");
    } else if (type == VideoAdType::REDUCE_ENEMY_STRENGTH) {
        // The level is looked up only now, since it may have gone while the ad ran. In that case
        // the method returns before the count at its end, and the ad takes nothing from the daily
        // limit. After a reward the function is cleared, so SetViewingLevel must be called again
        // for the next one.
        MapNodeProgress* level = findLevel_ ? findLevel_() : nullptr;
        if (!level) return;
        level->SetEnemyReducedStrengthValidUntil(Now() +
                                                 Engine::TimeSpan::FromSeconds(Limits().ReduceEnemyStrengthDuration()));
        findLevel_ = nullptr;
    } else if (type == VideoAdType::CLAN_QUEST_ARENA_REFRESH) {
        ClanQuestsArenas::Refresh();
    } else if (type == VideoAdType::BATTLE_DECK) {
        save.GetFuseEvolveCardSaveData().SetVideoAdSlot(true);
    }
    // Counts on the day the reward is given: an ad watched before midnight but paid after it uses
    // up one of the new day.
    save.GetQuotaSaveData().IncreaseDailyCount(Of(type).counter, Now().Date());
}

}  // namespace Qarn
