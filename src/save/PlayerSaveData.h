#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "cards/CurrencyType.h"
#include "cards/MaterialId.h"
#include "cards/rewards/ResourceCollections.h"
#include "data/json/Json.h"
#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "save/AttendanceRewardsProgress.h"
#include "save/AvatarSaveData.h"
#include "save/BestiaryProgress.h"
#include "save/CardFilterSaveData.h"
#include "save/ChestsSaveData.h"
#include "save/FuseEvolveCardSaveData.h"
#include "save/ModifiedHook.h"
#include "save/PlayerLogEntries.h"
#include "save/ReferralSaveData.h"
#include "save/TutorialSaveData.h"

namespace Qarn {

struct FuseEvolveUpgradeCost;
namespace GameConfigs {
class LibDefaultPlayerSaveData;
}

// All that a player has: one JSON document, which the server stores. GameManager::PlayerSave() returns the current one.
class PlayerSaveData final : JsonRecord {
public:
    // How soon the server should get the changes.
    enum class Dirtiness { NotDirty, DirtyPuntSave, DirtyForceSaveAtEndOfFrame };

    // Creates the document of a new player.
    explicit PlayerSaveData(const GameConfigs::LibDefaultPlayerSaveData& defaults);
    // Throws if the document has an error.
    explicit PlayerSaveData(const Json& json);
    PlayerSaveData(const PlayerSaveData&) = delete;

    // Returns the document for the server. Then it isn't dirty any more.
    Json Save();

    Dirtiness DataDirtiness() const { return dirtiness_; }
    void SetDataDirtiness(Dirtiness dirtiness) { dirtiness_ = dirtiness; }
    // Does nothing if the document is dirty already. Records call it after their changes.
    void SetDirty();
    void SetClean() { dirtiness_ = Dirtiness::NotDirty; }

    AvatarSaveData& GetAvatarSaveData() { return avatarSaveData_; }
    ChestsSaveData& GetChestsSaveData() { return chestsSaveData_; }
    CardFilterSaveData& GetCardFilterSaveData() { return cardFilterSaveData_; }
    FuseEvolveCardSaveData& GetFuseEvolveCardSaveData() { return fuseEvolveCardsSaveData_; }
    BestiaryProgress& GetBestiaryProgress() { return bestiaryProgress_; }
    TutorialSaveData& GetTutorialSaveData() { return tutorialSaveData_; }
    AttendanceRewardsProgress& GetAttendanceRewardsProgress() { return attendanceRewardsProgress_; }
    ReferralSaveData& GetReferralSaveData() { return referralSaveData_; }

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

    void AddLogEntry(PlayerLogEntry entry);

private:
    void Fields(JsonFields& f) override;
    using JsonRecord::Save;

    Dirtiness dirtiness_ = Dirtiness::NotDirty;
    const ModifiedHook modified_ = [this] { SetDirty(); };

    AvatarSaveData avatarSaveData_{modified_};
    CurrenciesCollection currencies_;
    MaterialsCollection materials_;
    ChestsSaveData chestsSaveData_{modified_};
    CardFilterSaveData cardFilterSaveData_{modified_};
    FuseEvolveCardSaveData fuseEvolveCardsSaveData_{modified_};
    Engine::DateTime energyGeneratorTimestamp_;
    Engine::DateTime battleTicketGeneratorTimestamp_;
    BestiaryProgress bestiaryProgress_;
    TutorialSaveData tutorialSaveData_{modified_};
    AttendanceRewardsProgress attendanceRewardsProgress_{modified_};
    std::int32_t logEntryRunningNumber_ = 0;
    ReferralSaveData referralSaveData_;

    std::vector<PlayerLogEntry> logEntries_;
};

}  // namespace Qarn
