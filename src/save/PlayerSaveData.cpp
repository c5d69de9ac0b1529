/*
 * Builds the player's save from defaults or from JSON, writes it out again, and carries out
 * changes of currencies and materials. One list in Fields serves loading and saving, and IsLoading
 * marks the parts that go only one way. A change of an amount updates the collection, marks the
 * save dirty, logs the change and then tells listeners, in that order. Save sets the dirtiness
 * back to NotDirty. Log entries and order ids aren't in the Fields list; they wait in memory until
 * the two Clear methods drop them.
 */
#include "save/PlayerSaveData.h"

#include <algorithm>
#include <utility>

#include "cards/CardEvents.h"
#include "cards/ShardUtils.h"
#include "cards/avatar/AvatarUtils.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "data/json/JsonFields.h"
#include "framework/Logging.h"
#include "network/NetworkTimeManager.h"
#include "shell/Constants.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "shop/VipManager.h"

namespace Qarn {

namespace {

// Stops the load only for a save with a higher structure version than this build's, by throwing. A
// missing or negative version is just logged, and loading goes on.
void CheckVersion(const Json& document) {
    using Brimwick::Logging;
    std::int32_t version = 0;
    JSONObjectUtils::GetField(document, version, "SaveStructureVersion");
    if (version == 0) {
        Logging::LogWarning("No version found in loaded save data!");
    } else if (version < 0) {
        Logging::LogErrorFormat("Save Data Version is Out of Date! Loaded Version: {0}  Current Version: {1}", version,
                                PlayerSaveData::APP_SAVE_STRUCTURE_VERSION);
    } else if (version > PlayerSaveData::APP_SAVE_STRUCTURE_VERSION) {
        Logging::LogErrorFormat("App needs to update! Loaded Version: {0}  Current Version: {1}", version,
                                PlayerSaveData::APP_SAVE_STRUCTURE_VERSION);
        throw ClientRequiresUpdateException();
    }
}

// Offers that come only once were used up before the shop had a page that showed them. Players who never bought
// anything get them again.
void BringBackUnseenOffers(const Json& document, PlayerSaveData& save) {
    const Json& offers = document["SpecialOffers"];
    // An outdated save has the list of used offers but lacks the marker IsFromShopWithOffers.
    const bool isOutdated = offers.Has("ConsumedItems") && !offers.Has("IsFromShopWithOffers");
    if (!isOutdated || save.GetPlayerTracker().PurchasesTotal() > 0) return;
    // Works on a copy because the loaded document is const. Only ConsumedItems is emptied; the
    // other members of the offers are loaded again as they were.
    Json changed = offers.Clone();
    changed.Set("ConsumedItems", Json::Array());
    save.GetSpecialOffersSaveData().Load(changed);
}

}  // namespace

PlayerSaveData::PlayerSaveData(const GameConfigs::LibDefaultPlayerSaveData& defaults)
    : avatarSaveData_(modified_, defaults.StartAvatarLevel(), defaults.StartAvatarExperience()),
      currencies_(defaults.StartCurrencies()),
      materials_(defaults.StartMaterials()) {
    // Only this constructor subscribes. A save that is built from JSON doesn't get new seeds this
    // way.
    NetworkTimeManager::Instance().NetworkTimeUpdated.Add(this, &PlayerSaveData::InitRandomSeeds);
    // Counts down the deck slots that are still free. With 2 open slots and the start cards A, an
    // equipment, B and C, the deck gets A and B: the equipment fails isForDeck first and so uses
    // up no slot, and C finds 0 left.
    std::int32_t openSlots = AvatarUtils::GetUnlockedBattleCardSlots(defaults.StartAvatarLevel());
    for (const FuseEvolveCardIdentSaveLump& card : defaults.StartCards()) {
        const FuseEvolveCardDescriptor* descriptor = CardLibrary().GetCardDescriptor(card.CardIdent());
        fuseEvolveCardsSaveData_.AddFuseEvolveCard(descriptor);
        // An unknown card has a null descriptor. AddFuseEvolveCard logs that, and the test here
        // keeps the card out of the deck.
        const bool isForDeck = descriptor && descriptor->base.group != CardGroup::EQUIPMENT;
        if (isForDeck && openSlots-- > 0)
            fuseEvolveCardsSaveData_.AddIdentToBattleDeck(BattleDeckIndex::Neutral, card.CardIdent());
    }
    playerSaveTracker_.TryOneTimeOfferReset();
    playerSaveTracker_.SetFinalFriendGoldRewarded();
}

// The order matters: the version check throws before anything is loaded, and the last two steps
// look at records that Load has filled, such as the completed tutorial sections and the number of
// purchases.
PlayerSaveData::PlayerSaveData(const Json& json) {
    CheckVersion(json);
    // Lives until the constructor ends, so it also spans the second load of the offers in
    // BringBackUnseenOffers.
    const SkipUnknownNames fromNewerVersions;
    Load(json);
    TryAutocompleteAllTutorialSections(json);
    BringBackUnseenOffers(json, *this);
}

// Somebody who has played with the old tutorial doesn't need the new one.
void PlayerSaveData::TryAutocompleteAllTutorialSections(const Json& document) {
    // The old tutorial's key is "Tutorials"; the new one is saved as "Tutorial", without the s.
    if (!document.Has("Tutorials")) return;
    for (const TutorialSectionId id : Engine::Enum::Values<TutorialSectionId>()) {
        if (!tutorialSaveData_.HasCompletedTutorialSection(id)) tutorialSaveData_.AddCompletedTutorialSection(id);
    }
}

// The seeds of a new player come from the first answer of the server.
void PlayerSaveData::InitRandomSeeds() {
    // Unsubscribes first, so that later time updates don't replace the seeds.
    NetworkTimeManager::Instance().NetworkTimeUpdated.Remove(this, &PlayerSaveData::InitRandomSeeds);
    chestsSaveData_.InitChestsSeedBase();
    scavengeModeProgress_.InitSeed();
}

Json PlayerSaveData::Save() {
    // Set before the fields are written, so that the JSON has the time of this save and not of the
    // one before.
    previousSaveTimestamp_ = Now();
    Json json = JsonRecord::Save();  // may change the attendance rewards first, if a new month has begun
    // Comes after the writing, because a change made during it is already in the JSON and needs no
    // further save. A caller that doesn't store the result has to put the dirtiness back, as
    // AddSnapshotOfCurrentState does.
    dirtiness_ = Dirtiness::NotDirty;
    return json;
}

void PlayerSaveData::Fields(JsonFields& f) {
    f("Avatar", avatarSaveData_)("Currencies", currencies_)("Materials", materials_);
    f.Required("Chests", chestsSaveData_);
    f("Campaigns", campaignModeProgress_)("Scavenges", scavengeModeProgress_);
    f("CardFilter", cardFilterSaveData_)("FuseEvolveCards", fuseEvolveCardsSaveData_);
    f("EnergyRegenTimestamp", energyGeneratorTimestamp_);
    f("BattleTicketRegenTimestamp", battleTicketGeneratorTimestamp_);
    f("PreviousSaveTimestamp", previousSaveTimestamp_)("Tracker", playerSaveTracker_);
    f("Quests", questsProgress_)("Bestiary", bestiaryProgress_)("Raids", raidsProgress_)("Hints", hintsProgress_);
    f("Tutorial", tutorialSaveData_);
    f("SpecialOffers", specialOffersSaveData_)("SpecialGifts", specialGiftsSaveData_)("Annuities", annuitiesSaveData_);
    f("AttendanceRewards", attendanceRewardsProgress_);
    f("Missions", missionsProgress_)("VideoAds", videoAdData_);
    // Saving writes the versions of the running build, whatever the loaded document said. Loading
    // skips them here, since CheckVersion has read the structure version from the document by
    // then.
    if (!f.IsLoading()) {
        std::string applicationVersion(Constants::APPLICATION_VERSION);
        std::int32_t structureVersion = APP_SAVE_STRUCTURE_VERSION;
        f("ApplicationVersion", applicationVersion)("SaveStructureVersion", structureVersion);
    }
    f("Clans", clanSaveData_)("Invasion", invasionsProgress_)("Assault", assaultsProgress_);
    f("Quota", quotaSaveData_)("Vip", vipSaveData_)("MerchantSaveData", merchantSaveData_);
    KeepUnread(f, {"Cocos2dData"});
    if (!f.IsLoading()) {
        // Worked out anew at each save and not read back on loading.
        Json diagnostics = Json::Object("VipLevel", VipManager::LevelOf(*this));  // for the server
        f("Diagnostics", diagnostics);
    }
    f("NonFirebaseAuth", nonFirebaseAuthSaveData_)("NLogEntries", logEntryRunningNumber_)("ConfigFetchTimeStamp",
                                                                                          lastConfigFetchTimeStamp_);
    f("Inbox", inboxSaveData_)("Referral", referralSaveData_);
    // Has to follow the line that reads "Referral", so that it completes the loaded milestones and
    // not the initial ones.
    if (f.IsLoading()) referralSaveData_.AddMissingMilestones();
}

// Saves these members as they were loaded. No part of the game reads them yet.
void PlayerSaveData::KeepUnread(JsonFields& f, std::initializer_list<std::string_view> keys) {
    // Loading fills the slot for the key, and saving writes the same slot out again.
    for (const std::string_view key : keys) f(key, unreadRecords_.GetOrAdd(key));
}

void PlayerSaveData::SetDirty() {
    // Raises the state only from NotDirty, so any other state that was set before isn't
    // overwritten.
    if (dirtiness_ == Dirtiness::NotDirty) dirtiness_ = Dirtiness::DirtyPuntSave;
}

void PlayerSaveData::SetAvatarLevel(std::int32_t level) {
    avatarSaveData_.SetAvatarLevel(level);
    // The entry goes to the game's current save through GameManager, not necessarily to this
    // object. The same holds for the entries about currencies and materials below.
    PlayerLogEntries::Add({.command = "SetAvatarLevel", .amount = level});
}

void PlayerSaveData::SetAvatarEquipment(EquipmentSlot slot, const Card& card) {
    // An empty card stands for taking off what is in the slot.
    if (card.IsEmptyCard()) {
        avatarSaveData_.ResetAvatarEquipmentSlot(slot);
    } else {
        avatarSaveData_.SetAvatarEquipment(slot, card);
    }
}

// The log entry holds the change, while the event holds the resulting total. With notifyUpdate
// false the amount still changes, but listeners hear nothing until somebody calls
// NotifyCurrencyUpdate.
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
    // Each currency gets its own log entry and its own event, so listeners can run while later
    // currencies are still to be added.
    for (const auto& [type, value] : toAdd.GetValues()) AddCurrency(type, value, logContext);
}

void PlayerSaveData::SubtractCurrency(CurrencyType type, std::int32_t value, std::string_view logContext) {
    // This method doesn't compare the balance with the value; a balance that is too small is left
    // to Subtract.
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
    // There is no default case, so compilers that check switches over enums can warn when a new
    // currency has no event.
    switch (type) {
        case CurrencyType::Gold:
            return notifier.TriggerAndReport(GoldUpdatedEvent(amount));
        case CurrencyType::Gems:
            return notifier.TriggerAndReport(GemsUpdatedEvent(amount));
        case CurrencyType::Energy:
            return notifier.TriggerAndReport(EnergyUpdatedEvent(amount));
        case CurrencyType::BattleTicket:
            return notifier.TriggerAndReport(BattleTicketUpdatedEvent(amount));
        case CurrencyType::ClanQuestsCredits:
            return notifier.TriggerAndReport(ClanQuestsCreditsUpdatedEvent(amount));
        case CurrencyType::FriendGold:
            return;  // no screen shows it
    }
}

static void ReportMaterial(MaterialId id, std::int32_t amount) {
    GlobalNotifier& notifier = GlobalNotifier::Instance();
    // This event names only the material, so listeners have to look up the amount. A shard
    // triggers a second event, which carries the new amount of that one shard.
    notifier.TriggerAndReport(MaterialAmountChangedEvent(id));
    if (ShardUtils::IsShard(id)) notifier.TriggerAndReport(ShardsUpdatedEvent(amount));
}

void PlayerSaveData::AddMaterial(MaterialId id, std::int32_t value) {
    materials_.Add(id, value);
    SetDirty();
    PlayerLogEntries::Add({.command = "AddMaterial", .target1 = Engine::Enum::Describe(id), .amount = value});
    // Reads the amount after the change, so the report has the new total and not the value that
    // was added.
    ReportMaterial(id, GetMaterial(id));
}

void PlayerSaveData::AddMaterials(const MaterialsCollection& toAdd) {
    for (const auto& [id, value] : toAdd.GetValues()) AddMaterial(id, value);
}

void PlayerSaveData::SubtractMaterial(MaterialId id, std::int32_t value) {
    materials_.Subtract(id, value);
    SetDirty();
    PlayerLogEntries::Add({.command = "SubMaterial", .target1 = Engine::Enum::Describe(id), .amount = value});
    ReportMaterial(id, GetMaterial(id));
}

void PlayerSaveData::SubtractMaterials(const MaterialsCollection& toSubtract) {
    // Runs one subtraction after another, without a check that all of them can be paid.
    // HasUpgradeMaterials answers that beforehand for an upgrade.
    for (const auto& [id, value] : toSubtract.GetValues()) SubtractMaterial(id, value);
}

bool PlayerSaveData::HasUpgradeGold(const FuseEvolveUpgradeCost& cost) const {
    return IsEnoughCurrency(CurrencyType::Gold, cost.gold);
}

bool PlayerSaveData::HasUpgradeMaterials(const FuseEvolveUpgradeCost& cost) const {
    MaterialsCollection required;  // adds up materials that the cost names twice
    // If a cost names one material with 3 and again with 4, a player with 5 would pass each test
    // alone. The sum of 7 fails, as it should.
    for (const MaterialAmount& material : cost.materials) required.Add(material.id, material.count);
    return IsEnoughMaterials(required);
}

Engine::DateTime PlayerSaveData::GetCurrencyRegeneratorTimestamp(CurrencyType type) const {
    if (type == CurrencyType::Energy) return energyGeneratorTimestamp_;
    if (type == CurrencyType::BattleTicket) return battleTicketGeneratorTimestamp_;
    Brimwick::Logging::LogErrorFormat("Failed to get CurrencyRegenerator timestamp for currency type: {0}",
                                      Engine::Enum::Describe(type));
    // A currency without a regenerator gets the default time, after the error is logged.
    return {};
}

void PlayerSaveData::SetCurrencyRegeneratorTimestamp(CurrencyType type, Engine::DateTime time) {
    if (type == CurrencyType::Energy) {
        energyGeneratorTimestamp_ = time;
    } else if (type == CurrencyType::BattleTicket) {
        battleTicketGeneratorTimestamp_ = time;
    } else {
        // Returns before SetDirty, since nothing has changed for such a currency.
        return Brimwick::Logging::LogErrorFormat("Failed to set CurrencyRegenerator timestamp for currency type: {0}",
                                                 Engine::Enum::Describe(type));
    }
    SetDirty();
}

// Takes over just the sign-in link and the running number from the other save; everything else
// here stays. The link is copied even if the other has none, which clears the one here. With
// running numbers 40 here and 55 there, the result is 55, and the next entry gets id 55.
void PlayerSaveData::Replace(PlayerSaveData& other) {
    const NonFirebaseAuthSaveData& link = other.GetNonFirebaseAuthSaveData();
    nonFirebaseAuthSaveData_.Set(link.AuthId(), link.Email());
    // Other devices see by this which of the two is newer.
    logEntryRunningNumber_ = std::max(logEntryRunningNumber_, other.logEntryRunningNumber_);
}

// Doesn't mark the save dirty, so the time is written when something else leads to a save.
void PlayerSaveData::OnRemoteConfigFetched() { lastConfigFetchTimeStamp_ = Now(); }

void PlayerSaveData::AddLogEntry(PlayerLogEntry entry) {
    // The running number is the next free id: at 12, this entry gets 12 and the number becomes 13.
    // It is saved as NLogEntries, so ids go on from there after a restart.
    entry.id = logEntryRunningNumber_++;
    entry.clientCreated = Now();
    logEntries_.push_back(std::move(entry));
}

void PlayerSaveData::ClearPlayerLogEntriesUptoRunningNumber(std::int32_t runningNumber) {
    // The bound itself is kept: for 12, the entries up to 11 go and 12 stays. Entries that were
    // added after the caller read the running number therefore survive.
    std::erase_if(logEntries_, [=](const PlayerLogEntry& entry) { return entry.id < runningNumber; });
}

void PlayerSaveData::ClearOrderIds(const std::vector<std::string>& storedIds) {
    // Removes just the ids in the given list, so an order that was added in the meantime stays.
    // Listed ids that aren't here are ignored.
    std::erase_if(orderIds_,
                  [&](const std::string& id) { return std::ranges::find(storedIds, id) != storedIds.end(); });
}

}  // namespace Qarn
