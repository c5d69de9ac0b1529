#include "save/PlayerSaveData.h"

#include <utility>

#include "cards/CardEvents.h"
#include "cards/library/FuseEvolveCardDescriptor.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "data/json/JsonFields.h"
#include "framework/Logging.h"
#include "network/NetworkTimeManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"

namespace Qarn {

PlayerSaveData::PlayerSaveData(const GameConfigs::LibDefaultPlayerSaveData& defaults)
    : avatarSaveData_(modified_, defaults.StartAvatarLevel(), defaults.StartAvatarExperience()),
      currencies_(defaults.StartCurrencies()),
      materials_(defaults.StartMaterials()) {}

PlayerSaveData::PlayerSaveData(const Json& json) {
    const SkipUnknownNames newerVersions;
    Load(json);
}

Json PlayerSaveData::Save() {
    dirtiness_ = Dirtiness::NotDirty;
    return JsonRecord::Save();
}

void PlayerSaveData::Fields(JsonFields& f) {
    f("Avatar", avatarSaveData_)("Currencies", currencies_)("Materials", materials_);
    f.Required("Chests", chestsSaveData_)("CardFilter", cardFilterSaveData_);
    f("FuseEvolveCards", fuseEvolveCardsSaveData_)("EnergyRegenTimestamp", energyGeneratorTimestamp_);
    f("BattleTicketRegenTimestamp", battleTicketGeneratorTimestamp_)("Bestiary", bestiaryProgress_);
    f("Tutorial", tutorialSaveData_)("AttendanceRewards", attendanceRewardsProgress_);
    f("NLogEntries", logEntryRunningNumber_)("Referral", referralSaveData_);
    if (f.IsLoading()) referralSaveData_.AddMissingMilestones();
}

void PlayerSaveData::SetDirty() {
    if (dirtiness_ == Dirtiness::NotDirty) dirtiness_ = Dirtiness::DirtyPuntSave;
}

void PlayerSaveData::AddCurrency(CurrencyType type, std::int32_t value, std::string_view logContext,
                                 bool notifyUpdate) {
    currencies_.Add(type, value);
    SetDirty();
    PlayerLogEntries::Add({.command = "AddResource",
                           .target1 = Engine::Enum::Describe(type),
                           .target2 = std::string(logContext),
                           .amount = value});
    if (notifyUpdate) NotifyCurrencyUpdate(type);
}

void PlayerSaveData::AddCurrencies(const CurrenciesCollection& toAdd, std::string_view logContext) {
    for (const auto& [type, value] : toAdd.GetValues()) AddCurrency(type, value, logContext);
}

void PlayerSaveData::SubtractCurrency(CurrencyType type, std::int32_t value, std::string_view logContext) {
    currencies_.Subtract(type, value);
    SetDirty();
    PlayerLogEntries::Add({.command = "SubResource",
                           .target1 = Engine::Enum::Describe(type),
                           .target2 = std::string(logContext),
                           .amount = value});
    NotifyCurrencyUpdate(type);
}

void PlayerSaveData::SubtractCurrencies(const CurrenciesCollection& toSubtract, std::string_view logContext) {
    for (const auto& [type, value] : toSubtract.GetValues()) SubtractCurrency(type, value, logContext);
}

void PlayerSaveData::NotifyCurrencyUpdate(CurrencyType type) const {
    GlobalNotifier& notifier = GlobalNotifier::Instance();
    const std::int32_t amount = GetCurrency(type);
    switch (type) {
        case CurrencyType::Gold:
            return notifier.Trigger(GoldUpdatedEvent(amount));
        case CurrencyType::Gems:
            return notifier.Trigger(GemsUpdatedEvent(amount));
        case CurrencyType::Energy:
            return notifier.Trigger(EnergyUpdatedEvent(amount));
        case CurrencyType::BattleTicket:
            return notifier.Trigger(BattleTicketUpdatedEvent(amount));
        case CurrencyType::ClanQuestsCredits:
            return notifier.Trigger(ClanQuestsCreditsUpdatedEvent(amount));
        case CurrencyType::FriendGold:
            return;  // no screen shows it
    }
}

void PlayerSaveData::AddMaterial(MaterialId id, std::int32_t value) {
    materials_.Add(id, value);
    SetDirty();
    PlayerLogEntries::Add({.command = "AddMaterial", .target1 = Engine::Enum::Describe(id), .amount = value});
    GlobalNotifier::Instance().Trigger(MaterialAmountChangedEvent(id));
}

void PlayerSaveData::AddMaterials(const MaterialsCollection& toAdd) {
    for (const auto& [id, value] : toAdd.GetValues()) AddMaterial(id, value);
}

void PlayerSaveData::SubtractMaterial(MaterialId id, std::int32_t value) {
    materials_.Subtract(id, value);
    SetDirty();
    PlayerLogEntries::Add({.command = "SubMaterial", .target1 = Engine::Enum::Describe(id), .amount = value});
    GlobalNotifier::Instance().Trigger(MaterialAmountChangedEvent(id));
}

void PlayerSaveData::SubtractMaterials(const MaterialsCollection& toSubtract) {
    for (const auto& [id, value] : toSubtract.GetValues()) SubtractMaterial(id, value);
}

bool PlayerSaveData::HasUpgradeGold(const FuseEvolveUpgradeCost& cost) const {
    return IsEnoughCurrency(CurrencyType::Gold, cost.gold);
}

bool PlayerSaveData::HasUpgradeMaterials(const FuseEvolveUpgradeCost& cost) const {
    MaterialsCollection required;  // adds up materials that the cost names twice
    for (const MaterialAmount& material : cost.materials) required.Add(material.id, material.count);
    return IsEnoughMaterials(required);
}

Engine::DateTime PlayerSaveData::GetCurrencyRegeneratorTimestamp(CurrencyType type) const {
    if (type == CurrencyType::Energy) return energyGeneratorTimestamp_;
    if (type == CurrencyType::BattleTicket) return battleTicketGeneratorTimestamp_;
    Brimwick::Logging::LogErrorFormat("Failed to get CurrencyRegenerator timestamp for currency type: {0}",
                                      Engine::Enum::Describe(type));
    return {};
}

void PlayerSaveData::SetCurrencyRegeneratorTimestamp(CurrencyType type, Engine::DateTime time) {
    if (type == CurrencyType::Energy) {
        energyGeneratorTimestamp_ = time;
    } else if (type == CurrencyType::BattleTicket) {
        battleTicketGeneratorTimestamp_ = time;
    } else {
        return Brimwick::Logging::LogErrorFormat("Failed to set CurrencyRegenerator timestamp for currency type: {0}",
                                                 Engine::Enum::Describe(type));
    }
    SetDirty();
}

void PlayerSaveData::AddLogEntry(PlayerLogEntry entry) {
    entry.id = logEntryRunningNumber_++;
    entry.clientCreated = NetworkTimeManager::Instance().CurrentTime();
    logEntries_.push_back(std::move(entry));
}

}  // namespace Qarn
