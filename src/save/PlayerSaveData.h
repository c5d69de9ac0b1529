#pragma once

#include <cstdint>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "cards/CurrencyType.h"
#include "cards/MaterialId.h"
#include "cards/rewards/ResourceCollections.h"
#include "data/json/Json.h"
#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Ref.h"
#include "inbox/InboxSaveData.h"
#include "save/AttendanceRewardsProgress.h"
#include "save/AvatarSaveData.h"
#include "save/BestiaryProgress.h"
#include "save/CardFilterSaveData.h"
#include "save/ChestsSaveData.h"
#include "save/ClanSaveData.h"
#include "save/FuseEvolveCardSaveData.h"
#include "save/LocalPlayerSaveData.h"
#include "save/ModifiedHook.h"
#include "save/NonFirebaseAuthSaveData.h"
#include "save/PlayerLogEntries.h"
#include "save/PlayerSaveTracker.h"
#include "save/ReferralSaveData.h"
#include "save/ShopRecords.h"
#include "save/SpecialOffersSaveData.h"
#include "save/TutorialSaveData.h"
#include "save/progress/AssaultsProgress.h"
#include "save/progress/CampaignModeProgress.h"
#include "save/progress/HintsProgress.h"
#include "save/progress/InvasionsProgress.h"
#include "save/progress/MissionsProgress.h"
#include "save/progress/QuestsProgress.h"
#include "save/progress/QuotaSaveData.h"
#include "save/progress/RaidsProgress.h"
#include "save/progress/ScavengeModeProgress.h"

namespace Qarn {

struct FuseEvolveUpgradeCost;
namespace GameConfigs {
class LibDefaultPlayerSaveData;
}

// Thrown for a document that needs a newer version of the game.
struct ClientRequiresUpdateException : std::runtime_error {
    ClientRequiresUpdateException() : runtime_error("the save needs a newer version of the game") {}
};

// All that a player has: one JSON document, which the server stores. GameManager::PlayerSave() returns the current one.
class PlayerSaveData final : public Engine::WeakTarget, JsonRecord {
public:
    static constexpr std::int32_t APP_SAVE_STRUCTURE_VERSION = 1;

    // How soon the server should get the changes: not at all, within seconds, or after this frame.
    enum class Dirtiness { NotDirty, DirtyPuntSave, DirtyForceSaveAtEndOfFrame };

    // Creates the document of a new player.
    explicit PlayerSaveData(const GameConfigs::LibDefaultPlayerSaveData& defaults);
    // Throws if the document has an error, or a ClientRequiresUpdateException.
    explicit PlayerSaveData(const Json& json);
    PlayerSaveData(const PlayerSaveData&) = delete;

    // Returns the document for the server. Then it isn't dirty any more.
    Json Save();
    // The server's time when the document was last saved.
    Engine::DateTime PreviousSaveTimestamp() const { return previousSaveTimestamp_; }

    Dirtiness DataDirtiness() const { return dirtiness_; }
    void SetDataDirtiness(Dirtiness dirtiness) { dirtiness_ = dirtiness; }
    // Does nothing if the document is dirty already. Records call it after their changes.
    void SetDirty();
    void SetClean() { dirtiness_ = Dirtiness::NotDirty; }

    // A locked document must not be stored any more: the player signs in to another account, or the game can't go on.
    bool Locked() const { return isLocked_; }
    void LockSaveData() { isLocked_ = true; }

    // The account that has the document. Empty before the login ends.
    const std::string& AccountId() const { return accountId_; }
    void SetAccountId(std::string id) { accountId_ = std::move(id); }

    AvatarSaveData& GetAvatarSaveData() { return avatarSaveData_; }
    ChestsSaveData& GetChestsSaveData() { return chestsSaveData_; }
    CardFilterSaveData& GetCardFilterSaveData() { return cardFilterSaveData_; }
    FuseEvolveCardSaveData& GetFuseEvolveCardSaveData() { return fuseEvolveCardsSaveData_; }
    CampaignModeProgress& GetCampaignModeProgress() { return campaignModeProgress_; }
    ScavengeModeProgress& GetScavengeModeProgress() { return scavengeModeProgress_; }
    QuestsProgress& GetQuestsProgress() { return questsProgress_; }
    MissionsProgress& GetMissionsProgress() { return missionsProgress_; }
    RaidsProgress& GetRaidsProgress() { return raidsProgress_; }
    HintsProgress& GetHintProgress() { return hintsProgress_; }
    InvasionsProgress& GetInvasionsProgress() { return invasionsProgress_; }
    AssaultsProgress& GetAssaultsProgress() { return assaultsProgress_; }
    QuotaSaveData& GetQuotaSaveData() { return quotaSaveData_; }
    ClanSaveData& GetClanSaveData() { return clanSaveData_; }
    SpecialOffersSaveData& GetSpecialOffersSaveData() { return specialOffersSaveData_; }
    SpecialGiftsSaveData& GetSpecialGiftsSaveData() { return specialGiftsSaveData_; }
    AnnuitiesSaveData& GetAnnuitiesSaveData() { return annuitiesSaveData_; }
    VideoAdData& GetVideoAdData() { return videoAdData_; }
    VipSaveData& GetVipSaveData() { return vipSaveData_; }
    MerchantSaveData& GetMerchantSaveData() { return merchantSaveData_; }
    BestiaryProgress& GetBestiaryProgress() { return bestiaryProgress_; }
    TutorialSaveData& GetTutorialSaveData() { return tutorialSaveData_; }
    InboxSaveData& GetInboxSaveData() { return inboxSaveData_; }
    AttendanceRewardsProgress& GetAttendanceRewardsProgress() { return attendanceRewardsProgress_; }
    NonFirebaseAuthSaveData& GetNonFirebaseAuthSaveData() { return nonFirebaseAuthSaveData_; }
    ReferralSaveData& GetReferralSaveData() { return referralSaveData_; }
    PlayerSaveTracker& GetPlayerTracker() { return playerSaveTracker_; }
    LocalPlayerSaveData& GetLocalPlayerSaveData() { return localPlayerSaveData_; }

    void SetAvatarLevel(std::int32_t level);
    void SetAvatarExperience(std::int32_t experience) { avatarSaveData_.SetAvatarExperience(experience); }
    // Empties the slot for an empty card. Doesn't make the document dirty: the avatar screen does so when it is closed.
    void SetAvatarEquipment(EquipmentSlot slot, const Card& card);

    // Both can be negative: callers check first whether the player has enough. The log context is the cause, such as
    // "PurchaseChest". Screens that show the amount update themselves, unless notifyUpdate is false.
    std::int32_t GetCurrency(CurrencyType type) const { return currencies_.GetResource(type); }
    bool IsEnoughCurrency(CurrencyType type, std::int32_t quantity) const { return GetCurrency(type) >= quantity; }
    bool IsEnoughCurrencies(const CurrenciesCollection& required) const { return currencies_ >= required; }
    void AddCurrency(CurrencyType type, std::int32_t value, std::string_view logContext, bool notifyUpdate = true);
    void AddCurrencies(const CurrenciesCollection& toAdd, std::string_view logContext);
    void SubtractCurrency(CurrencyType type, std::int32_t value, std::string_view logContext);
    void SubtractCurrencies(const CurrenciesCollection& toSubtract, std::string_view logContext);
    void NotifyCurrencyUpdate(CurrencyType type) const;

    std::int32_t GetMaterial(MaterialId id) const { return materials_.GetResource(id); }
    bool IsEnoughMaterial(MaterialId id, std::int32_t quantity) const { return GetMaterial(id) >= quantity; }
    bool IsEnoughMaterials(const MaterialsCollection& required) const { return materials_ >= required; }
    void AddMaterial(MaterialId id, std::int32_t value);
    void AddMaterials(const MaterialsCollection& toAdd);
    void SubtractMaterial(MaterialId id, std::int32_t value);
    void SubtractMaterials(const MaterialsCollection& toSubtract);

    // Whether the player can pay for a card's upgrade. These are also true for the empty cost of a card that has
    // reached the last level.
    bool HasUpgradeGold(const FuseEvolveUpgradeCost& cost) const;
    bool HasUpgradeMaterials(const FuseEvolveUpgradeCost& cost) const;
    bool HasUpgradeResource(const FuseEvolveUpgradeCost& cost) const {
        return HasUpgradeGold(cost) && HasUpgradeMaterials(cost);
    }

    // When energy or battle tickets last grew by themselves. Other currencies don't.
    Engine::DateTime GetCurrencyRegeneratorTimestamp(CurrencyType type) const;
    void SetCurrencyRegeneratorTimestamp(CurrencyType type, Engine::DateTime time);

    // The player goes on with this save in place of another one of theirs.
    void Replace(PlayerSaveData& other);

    // The server's time when the game last got settings from the service for remote configuration.
    Engine::DateTime LastConfigFetchTimeStamp() const { return lastConfigFetchTimeStamp_; }
    void OnRemoteConfigFetched();

    // The log and the ids of purchases are sent together with the document. When the server has stored them, the caller
    // clears what it sent: the entries with ids below the running number at that time, and the same order ids.
    void AddLogEntry(PlayerLogEntry entry);
    // Adds an entry that the last run couldn't send.
    void RestoreLogEntry(PlayerLogEntry entry) { logEntries_.push_back(std::move(entry)); }
    std::int32_t GetLatestRunningNumber() const { return logEntryRunningNumber_; }
    const std::vector<PlayerLogEntry>& GetPlayerLogEntries() const { return logEntries_; }
    void ClearPlayerLogEntriesUptoRunningNumber(std::int32_t runningNumber);
    void AddOrderId(std::string orderId) { orderIds_.push_back(std::move(orderId)); }
    const std::vector<std::string>& GetOrderIds() const { return orderIds_; }
    void ClearOrderIds(const std::vector<std::string>& storedIds);

private:
    void Fields(JsonFields& f) override;
    void InitRandomSeeds();
    void TryAutocompleteAllTutorialSections(const Json& document);
    void KeepUnread(JsonFields& f, std::initializer_list<std::string_view> keys);
    using JsonRecord::Save;

    Dirtiness dirtiness_ = Dirtiness::NotDirty;
    bool isLocked_ = false;
    const ModifiedHook modified_ = [this] { SetDirty(); };

    AvatarSaveData avatarSaveData_{modified_};
    CurrenciesCollection currencies_;
    MaterialsCollection materials_;
    ChestsSaveData chestsSaveData_{modified_};
    CampaignModeProgress campaignModeProgress_{modified_};
    ScavengeModeProgress scavengeModeProgress_{modified_};
    CardFilterSaveData cardFilterSaveData_{modified_};
    FuseEvolveCardSaveData fuseEvolveCardsSaveData_{modified_, &avatarSaveData_};
    Engine::DateTime energyGeneratorTimestamp_;
    Engine::DateTime battleTicketGeneratorTimestamp_;
    Engine::DateTime previousSaveTimestamp_;
    PlayerSaveTracker playerSaveTracker_{modified_};
    QuestsProgress questsProgress_{modified_};
    MissionsProgress missionsProgress_{modified_};
    BestiaryProgress bestiaryProgress_;
    RaidsProgress raidsProgress_{modified_};
    HintsProgress hintsProgress_;
    TutorialSaveData tutorialSaveData_{modified_};
    SpecialOffersSaveData specialOffersSaveData_{modified_};
    SpecialGiftsSaveData specialGiftsSaveData_;
    AnnuitiesSaveData annuitiesSaveData_{modified_};
    InboxSaveData inboxSaveData_{modified_};
    AttendanceRewardsProgress attendanceRewardsProgress_{modified_};
    VideoAdData videoAdData_;
    ClanSaveData clanSaveData_{modified_};
    InvasionsProgress invasionsProgress_{modified_};
    AssaultsProgress assaultsProgress_{modified_};
    QuotaSaveData quotaSaveData_{modified_};
    VipSaveData vipSaveData_{modified_};
    MerchantSaveData merchantSaveData_{modified_};
    NonFirebaseAuthSaveData nonFirebaseAuthSaveData_{modified_};
    std::int32_t logEntryRunningNumber_ = 0;
    Engine::DateTime lastConfigFetchTimeStamp_;
    ReferralSaveData referralSaveData_;
    Engine::OrderedMap<std::string, Json> unreadRecords_;

    // These aren't in the document.
    std::string accountId_;
    LocalPlayerSaveData localPlayerSaveData_;
    std::vector<PlayerLogEntry> logEntries_;
    std::vector<std::string> orderIds_;
};

}  // namespace Qarn
