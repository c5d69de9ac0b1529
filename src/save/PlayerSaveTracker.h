#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/TimeSpan.h"
#include "save/ModifiedHook.h"

namespace Qarn {

// Statistics of the player, and what must happen only once: prompts, gifts, offers and commands of the server.
class PlayerSaveTracker final : public JsonRecord {
public:
    struct PurchaseInfo final : JsonRecord {
        std::string identifier;  // of the product
        Engine::DateTime timestamp;

    private:
        void Fields(JsonFields& f) override;
    };
    static constexpr std::size_t LATEST_PURCHASES_BUFFER_SIZE = 20;
    struct AwardedOrder final : JsonRecord {
        std::string orderId, productId;

    private:
        void Fields(JsonFields& f) override;
    };
    static constexpr std::size_t KEPT_ORDERS = 50;

    // Sends an event to the service that finds out which ads bring players.
    using SendAttributionEvent = std::function<void(const std::string& name)>;

    explicit PlayerSaveTracker(ModifiedHook modified) : modified_(std::move(modified)) {}

    // Battles. Kills and rounds don't make the save dirty: the result of the battle does.
    void StartPlayReport() { Add(totalPlay_, 1); }
    void WinMatchReport() { Add(totalWon_, 1); }
    void LostMatchReport() { Add(totalLost_, 1); }
    void GameTimeReport(std::int32_t seconds) { Add(totalGameTime_, seconds); }
    Engine::TimeSpan TotalGameTimeSpan() const { return Engine::TimeSpan::FromSeconds(totalGameTime_); }
    void SetRoundId() { ++roundId_; }
    void UnitKillsReport(const std::string& unitName) { ++kills_.GetOrAdd(unitName); }
    std::int32_t UnitKills(const std::string& unitName) const { return CountOf(kills_, unitName); }

    // How far the player got.
    void SetMaxLevelId(std::int32_t levelId) { Raise(maxLevelId_, levelId); }
    void FunnelStep(std::int32_t step) { Raise(maxFunnelId_, step); }
    void ProgressMainReport(std::int32_t progress) { Set(progressMain_, progress); }

    // Time in the game, in seconds.
    void SetSessionStartTime(Engine::DateTime time) { Set(sessionStartDate_, time); }
    void SessionTimeReport(std::int32_t seconds) { Add(totalSessionTime_, seconds); }
    std::int32_t CurrentTotalSessionTime() const;
    std::int32_t DaysSinceInstall() const;

    // Purchases with real money, by product. The latest ones are in the save for the support.
    void PurchaseAdd(const std::string& identifier, Engine::DateTime timestamp);
    std::int32_t PurchaseCount(const std::string& identifier) const { return CountOf(purchases_, identifier); }
    std::int32_t PurchasesTotal() const;
    // The latest orders that the player has got, so that none is given twice when the store or the server repeats it.
    void AddAwardedOrder(const std::string& orderId, const std::string& productId);
    const std::vector<AwardedOrder>& AwardedOrders() const { return awardedOrders_; }
    bool HasAwardedOrder(std::string_view orderId) const;
    bool HasAwardedOrder(std::string_view orderId, std::string_view productId) const;
    void PurchaseFailReport() { Add(purchasesFail_, 1); }
    void PurchaseErrorReport() { Add(purchasesError_, 1); }
    void PremiumChestReport(std::int32_t count) { Add(premiumChests_, count); }
    void AdminGiveIAPReport(std::int32_t count) { Add(adminGiveIAPCount_, count); }
    std::int32_t OfferwallTotalCredits() const { return offerwallTotalCredits_; }
    void AddOfferwallCredits(std::int32_t credits) { Add(offerwallTotalCredits_, credits); }

    // The first purchase of some products brings a bonus.
    void AddOneTimeOffer(const std::string& offerId);
    bool AlreadyGotOneTimeOffer(const std::string& offerId) const { return oneTimeOffers_.Contains(offerId); }
    bool MajorBonusEligible() const { return oneTimeOffers_.IsEmpty(); }
    bool MinorBonusEligible(const std::string& productId) const { return !AlreadyGotOneTimeOffer(productId); }
    // Gives each player the bonuses a second time, once.
    void TryOneTimeOfferReset();

    // Offers with an end that the player has seen in the shop.
    void AddSeenActiveOffer(const std::string& id);
    bool HasSeenOffer(const std::string& id) const { return seenActiveOffers_.Contains(id); }
    void RemoveNonActiveOffers(const Engine::OrderedSet<std::string>& activeOffers);

    // The numbers of the last commands and messages from the server that this save has received.
    std::int32_t AdminCommandSeq() const { return adminCommandSeq_; }
    void AdminCommandSeqReport(std::int32_t seq) { Set(adminCommandSeq_, seq); }
    std::int32_t GlobalAdminCommandSeq() const { return globalAdminCommandSeq_; }
    void GlobalAdminCommandSeqReport(std::int32_t seq) { Set(globalAdminCommandSeq_, seq); }
    // Commands that only newer versions of the game can read, as the server sent them.
    const std::vector<std::string>& UnreadableAdminCommands() const { return unreadableAdminCommands_; }
    void SetUnreadableAdminCommands(std::vector<std::string> commands) {
        Set(unreadableAdminCommands_, std::move(commands));
    }
    std::int32_t DevMessageSeq() const { return devMessageSeq_; }
    void DevMessageSeqReport(std::int32_t seq) { Set(devMessageSeq_, seq); }

    // Gifts that the player has received.
    bool LoginIncentiveReceived() const { return loginIncentiveReceived_; }
    void SetLoginIncentiveReceived(bool isReceived) { Set(loginIncentiveReceived_, isReceived); }
    bool WalletLinkRewardReceived() const { return walletLinkRewardReceived_; }
    void SetWalletLinkRewardReceived(bool isReceived) { Set(walletLinkRewardReceived_, isReceived); }
    bool FinalFriendGoldReceived() const { return finalFriendGoldReceived_; }
    void SetFinalFriendGoldRewarded() { Set(finalFriendGoldReceived_, true); }

    // Whether the player has answered the question to rate the game, and when the game may ask again.
    bool AppRateDone() const { return appRateDone_ != 0; }
    void SetAppRateDone(bool isDone) { Set(appRateDone_, std::int32_t{isDone}); }
    using OptionalDate = std::optional<Engine::DateTime>;
    const OptionalDate& NextRateAppPopupShownDate() const { return nextRateAppPopupShownDate_; }
    void SetNextRateAppPopupShownDate(OptionalDate date) { nextRateAppPopupShownDate_ = date; }
    const OptionalDate& NextRequestIOSNotificationPermissionDate() const { return nextIOSPermissionDate_; }
    void SetNextRequestIOSNotificationPermissionDate(OptionalDate date) { Set(nextIOSPermissionDate_, date); }
    const OptionalDate& NextRequestAndroidNotificationPermissionDate() const { return nextAndroidPermissionDate_; }
    void SetNextRequestAndroidNotificationPermissionDate(OptionalDate date) { Set(nextAndroidPermissionDate_, date); }

    // The material that the player last asked the clan for.
    const std::string& LatestMaterialKey() const { return latestMaterialKey_; }
    void SetLatestMaterialKey(const std::string& key);

    // Sends an event on some days after the installation: "D1", "D3" and so on. Can be called at any time, as it checks
    // only once a day.
    void SendAttributionRetention(const SendAttributionEvent& send);
    // Sends an event for each VIP level that the player has reached since the last call.
    void SendAttributionVipLevel(std::int32_t vipLevel, const SendAttributionEvent& send);

    void Load(const Json& json) override;

private:
    using Counts = Engine::OrderedMap<std::string, std::int32_t>;

    void Fields(JsonFields& f) override;

    template <class T>
    void Set(T& field, T value) {
        field = std::move(value);
        modified_();
    }
    void Add(std::int32_t& field, std::int32_t value) { Set(field, field + value); }
    void Raise(std::int32_t& field, std::int32_t value) {
        if (value > field) Set(field, value);
    }
    static std::int32_t CountOf(const Counts& counts, const std::string& key) {
        const std::int32_t* count = counts.Find(key);
        return count ? *count : 0;
    }

    ModifiedHook modified_;
    Counts kills_;
    Counts purchases_;
    std::vector<PurchaseInfo> latestPurchases_;
    std::vector<AwardedOrder> awardedOrders_;
    OptionalDate nextRateAppPopupShownDate_;
    OptionalDate nextIOSPermissionDate_;
    OptionalDate nextAndroidPermissionDate_;
    std::int32_t appRateDone_ = 0;
    bool loginIncentiveReceived_ = false;
    bool walletLinkRewardReceived_ = false;
    bool summer2020OneTimeOfferResetDone_ = false;
    std::int32_t progressMain_ = 0;
    std::int32_t roundId_ = 0;
    std::int32_t maxLevelId_ = 0;
    std::int32_t maxFunnelId_ = 0;
    std::int32_t totalSessionTime_ = 0;
    std::int32_t totalGameTime_ = 0;
    std::int32_t purchasesFail_ = 0;
    std::int32_t purchasesError_ = 0;
    std::int32_t premiumChests_ = 0;
    std::int32_t adminGiveIAPCount_ = 0;
    std::int32_t adminCommandSeq_ = 0;
    std::int32_t globalAdminCommandSeq_ = 0;
    std::vector<std::string> unreadableAdminCommands_;
    std::int32_t totalPlay_ = 0;
    std::int32_t totalWon_ = 0;
    std::int32_t totalLost_ = 0;
    Engine::OrderedSet<std::string> oneTimeOffers_;
    std::string latestMaterialKey_;
    Engine::DateTime lastRetentionCheck_;
    std::int32_t reportedVipLevel_ = 0;
    Engine::DateTime firstInstallDate_;
    std::int32_t offerwallTotalCredits_ = 0;
    bool finalFriendGoldReceived_ = false;
    Engine::OrderedSet<std::string> seenActiveOffers_;
    std::int32_t devMessageSeq_ = 0;

    Engine::DateTime sessionStartDate_;  // isn't saved
};

}  // namespace Qarn
