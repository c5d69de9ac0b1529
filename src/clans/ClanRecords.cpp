/*
 * Fills the clan records from the JSON that the clan server sends, and picks which texts of a clan
 * the player sees. Loading goes through ClanRecord::Load, while the Fields of a record ties the
 * server's keys to its members. An error on the way, such as an unknown number in RequiredEnum,
 * leaves Load with the record's name in front. The keys belong to the server's format, so they
 * must stay as they are when a member is renamed.
 */
#include "clans/ClanRecords.h"

#include "clans/ClanManager.h"
#include "data/json/JsonFields.h"
#include "shell/GameManager.h"
#include "shell/utils/StringExtensions.h"

namespace Qarn {

namespace {

// Enumerations are numbers here, and have to be known.
template <class E>
void RequiredEnum(JsonFields& f, std::string_view key, E& field) {
    // The number goes through a local variable, so that the field changes only after the check. An
    // unknown number leaves it as it was.
    auto number = static_cast<std::int32_t>(field);
    f.Required(key, number);
    if (!Engine::Enum::Has(static_cast<E>(number))) throw JsonError(std::string(key) + " is unknown");
    field = static_cast<E>(number);
}

}  // namespace

// Only a JsonError gets the new message; other exceptions pass unchanged. An unknown policy of a
// clan gives "Bad json loading Clan: JoinPolicy is unknown". Members that come before the bad one
// may have been set by then, so a record whose loading has thrown shouldn't be used.
void ClanRecord::Load(const Json& json) {
    try {
        JsonRecord::Load(json);
    } catch (const JsonError& error) {
        // The analytics service gets the messages of failed requests. It mustn't get what players have written.
        throw JsonError(std::string("Bad json ") + RecordName() + " " + error.what());
    }
}

// The members keep what the server sent, and each call filters it anew. A name of which nothing is
// left comes back empty, and then IsValidClan is false.
std::string Clan::Name() const { return StringExtensions::RemoveUTF16(name_); }
std::string Clan::Description() const { return StringExtensions::RemoveUTF16(description_); }
std::string Clan::OriginalMaybeBadName() const { return StringExtensions::RemoveUTF16(originalName_); }
std::string Clan::OriginalMaybeBadDescription() const { return StringExtensions::RemoveUTF16(originalDescription_); }

// Without a game, a clan manager or a clan player, the answer is no, so the published texts are
// shown.
static bool IsLocalPlayerOwner() {
    const GameManager* game = GameManager::Instance();
    const ClanManager* clans = game ? game->ClanManager() : nullptr;
    return clans && clans->ClanPlayer() && clans->ClanPlayer()->rank == ClanPlayerRank::Owner;
}
// The rank is looked up on each call, so a caller that keeps the text has to ask again when the
// rank changes.
std::string Clan::GetLocalNiceClanName() const { return IsLocalPlayerOwner() ? OriginalMaybeBadName() : Name(); }
std::string Clan::GetLocalNiceClanDescription() const {
    return IsLocalPlayerOwner() ? OriginalMaybeBadDescription() : Description();
}

void Clan::Fields(JsonFields& f) {
    // The description has the key "Text", unlike its original, whose key is named after it.
    f.Required("Identifier", identifier)
        .Required("Name", name_)
        .Required("Text", description_)
        .Required("OriginalMaybeBadName", originalName_)
        .Required("OriginalMaybeBadDescription", originalDescription_);
    // RequiredEnum isn't a member of JsonFields, so the chain has to stop here and begin again
    // after it.
    RequiredEnum(f, "JoinPolicy", joinPolicy);
    f.Required("Locale", locale)
        .Required("RequiredAvatarLevel", requiredAvatarLevel)
        .Required("Emblem", emblem)
        .Required("PlayerCount", playerCount)
        .Required("PlayerMaxCount", playerMaxCount)
        .Required("Version", version);
}

void ClanPlayer::Fields(JsonFields& f) {
    f.Required("UserId", userId);
    RequiredEnum(f, "Rank", rank);
    f.Required("ClanIdentifier", clanIdentifier).Required("Name", name).Required("AvatarLevel", avatarLevel);
    RequiredEnum(f, "State", state);
    // Nanoseconds since 1970 need 64 bits, which last for about 292 years.
    f.Required("ResourceRequestIdentifier", resourceRequestIdentifier)
        .Required("ResourceRequestNanostamp", requestNanostamp)
        .Required("LastResourceRequestNanostamp", lastResourceRequestNanostamp)
        .Required("JoinedNanostamp", joinedNanostamp)
        .Required("LastSeenNanostamp", lastSeenNanostamp)
        .Required("Version", version)
        .Required("DeckScore", deckScore)
        .Required("CanJoinQuestsNanostamp", canJoinQuestsNanostamp)
        .Required("AvatarEquipment", avatarEquipment);
}

// The JSON is flat, but the board's values belong into the nested header. Most are bound to it
// directly through the reference; those of the stage take a detour, as stageSchedule is optional.
void ClanSummary::Fields(JsonFields& f) {
    ClanQuestsHeader& quests = clanQuestsHeader;
    // An empty optional has no members to bind, so a default schedule stands in for it.
    ClanQuestsStageSchedule stage = quests.stageSchedule.value_or(ClanQuestsStageSchedule());
    f.Required("MessagesNanostamp", messagesNanostamp)
        .Required("MessageCount", messageCount)
        .Required("SettingsVersion", settingsVersion)
        .Required("PlayerListVersion", playerListVersion)
        .Required("ApplicantsCount", applicantsCount)
        .Required("ActionsSeqNr", actionsSeqNr)
        .Required("ResourceRequestsVersion", resourceRequestsVersion)
        .Required("ClanQuestsActiveConfiguration", quests.address.configuration)
        .Required("ClanQuestsActiveSeason", quests.address.season)
        .Required("ClanQuestsActiveStage", quests.address.stage)
        .Required("ClanQuestsActiveSeasonBeginNanostamp", quests.seasonSchedule.begin)
        .Required("ClanQuestsActiveSeasonEndNanostamp", quests.seasonSchedule.end)
        .Required("ClanQuestsActiveStageBeginNanostamp", stage.begin)
        .Required("ClanQuestsActiveStageEarliestEndNanostamp", stage.earliestEnd)
        .Required("ClanQuestsActiveStageCompleted", quests.completed);
    // Needed because the keys above have filled only the copy. From here on stageSchedule has a
    // value, which ClanQuestsSituation::Now checks for members of a clan. If a required key is
    // missing, this line isn't reached.
    quests.stageSchedule = stage;
    // The one key here that isn't passed to Required.
    f("ClanQuestsVersion", clanQuestsVersion);
}

// The keys are the same for each type of message, so those about a card or a chest have to be
// there even in a plain text.
void ClanMessage::Fields(JsonFields& f) {
    f.Required("ClanIdentifier", clanIdentifier);
    RequiredEnum(f, "Type", type);
    RequiredEnum(f, "SenderRank", senderRank);
    f.Required("SenderUserId", senderUserId)
        .Required("SenderName", senderName)
        .Required("SenderSeqNr", senderSeqNr)
        .Required("Nanostamp", nanostamp)
        .Required("Text", text);
    // The keys say "Player" where the members say "member": the person whom the message is about,
    // not its sender.
    RequiredEnum(f, "PlayerRank", memberRank);
    f.Required("PlayerUserId", memberUserId).Required("PlayerName", memberName);
    RequiredEnum(f, "BragCardBase", bragCardBase);
    RequiredEnum(f, "BragCardRarity", bragCardRarity);
    f.EnumAsInt("ChestType", chestType).Required("ChestCounter", chestCounter);
}

void ClanResourceRequest::Fields(JsonFields& f) {
    f.Required("SenderUserId", senderUserId)
        .Required("SenderName", senderName)
        .Required("Identifier", identifier)
        .Required("MaterialKey", materialKey)
        .Required("Max", max)
        .Required("Count", count)
        .Required("Nanostamp", nanostamp);
}

void ClanResourceDonation::Fields(JsonFields& f) {
    f.Required("PlayerUserId", playerUserId)
        .Required("PlayerName", playerName)
        .Required("Count", count)
        .Required("Nanostamp", nanostamp);
}

void ClanGift::Fields(JsonFields& f) {
    f.Required("Nanostamp", nanostamp)
        .Required("Request", request)
        .Required("MaterialKey", materialKey)
        .Required("Count", count)
        .Required("IsGiven", isGiven)
        .Required("PlayerUserId", playerUserId)
        .Required("PlayerName", playerName);
}

// Rank is a place in a list here and not a ClanPlayerRank, so it is read as a plain number.
void ClanPlayerDonation::Fields(JsonFields& f) {
    f.Required("Rank", rank).Required("PlayerUserId", playerUserId).Required("Count", count);
}

}  // namespace Qarn
