#pragma once

#include <cstdint>
#include <string>

#include "cards/CardBaseId.h"
#include "cards/CardRarity.h"
#include "cards/ChestId.h"
#include "clans/ClanEnums.h"
#include "clans/ClanQuestsHeader.h"
#include "data/json/JsonRecord.h"

namespace Qarn {

// What the clan server sends. Times are in nanoseconds since 1970, on its clock. Loading a record throws if a member is
// missing or wrong.
class ClanRecord : public JsonRecord {
public:
    void Load(const Json& json) final;

private:
    // As the error message calls it.
    virtual const char* RecordName() const = 0;
};

class Clan final : public ClanRecord {
public:
    std::string identifier;
    std::int64_t requiredAvatarLevel = 0;  // needed to join
    std::int64_t playerCount = 0, playerMaxCount = 0;
    std::int64_t version = 0;  // of the settings
    ClanJoinPolicy joinPolicy = ClanJoinPolicy::Undefined;
    std::string locale, emblem;

    // Texts without emojis. The original ones are what the owner has entered; others see the published ones.
    std::string Name() const;
    std::string Description() const;
    std::string OriginalMaybeBadName() const;
    std::string OriginalMaybeBadDescription() const;

    // What the player sees: the owner the original texts, and everybody else the published ones.
    std::string GetLocalNiceClanName() const;
    std::string GetLocalNiceClanDescription() const;

    bool IsValidClan() const { return !Name().empty(); }
    // For the log: "a7k2 (Night Watch)".
    std::string LogName() const { return identifier + " (" + Name() + ")"; }

private:
    const char* RecordName() const override { return "loading Clan:"; }
    void Fields(JsonFields& f) override;

    std::string name_, description_, originalName_, originalDescription_;
};

// A player's place in the clans.
class ClanPlayer final : public ClanRecord {
public:
    std::string userId;
    std::string clanIdentifier;  // empty without a clan
    std::string name;            // which the clans know the player by
    ClanPlayerRank rank = ClanPlayerRank::Undefined;
    ClanPlayerState state = ClanPlayerState::Undefined;
    std::int32_t avatarLevel = 0;
    std::string avatarEquipment;  // what the avatar wears
    std::int64_t deckScore = 0;
    std::int64_t resourceRequestIdentifier = 0, requestNanostamp = 0, lastResourceRequestNanostamp = 0;
    std::int64_t joinedNanostamp = 0, lastSeenNanostamp = 0;
    std::int64_t canJoinQuestsNanostamp = 0;  // from when on the player can take part in clan quests
    std::int64_t version = 0;

    bool HasValidName() const { return !name.empty(); }
    bool HasValidClanIdentifier() const { return !clanIdentifier.empty(); }

private:
    const char* RecordName() const override { return "for ClanPlayer"; }
    void Fields(JsonFields& f) override;
};

// Counters that tell what has changed in a clan.
class ClanSummary final : public ClanRecord {
public:
    std::int64_t messagesNanostamp = 0;  // of the newest message
    std::int64_t messageCount = 0;
    std::int64_t settingsVersion = 0;  // 0 without a clan
    std::int64_t playerListVersion = 0, resourceRequestsVersion = 0;
    std::int64_t applicantsCount = 0, actionsSeqNr = 0;
    ClanQuestsHeader clanQuestsHeader;
    std::int64_t clanQuestsVersion = 0;  // of the board

private:
    const char* RecordName() const override { return "for ClanSummary"; }
    void Fields(JsonFields& f) override;
};

// What a member has written, or what has happened in the clan.
class ClanMessage final : public ClanRecord {
public:
    std::string clanIdentifier;
    ClanMessageTypeText type = ClanMessageTypeText::Undefined;
    std::int64_t nanostamp = 0;
    std::string senderUserId, senderName;  // empty if the server has written it
    ClanPlayerRank senderRank = ClanPlayerRank::Undefined;
    std::int64_t senderSeqNr = 0;
    std::string text;
    std::string memberUserId, memberName;  // whom it is about
    ClanPlayerRank memberRank = ClanPlayerRank::Undefined;
    CardBaseId bragCardBase = CardBaseId::UNDEFINED;  // a card that a member has found, and the chest
    CardRarity bragCardRarity = CardRarity::UNDEFINED;
    ChestId chestType = ChestId::UNDEFINED;
    std::int64_t chestCounter = 0;

private:
    const char* RecordName() const override { return "for ClanMessage"; }
    void Fields(JsonFields& f) override;
};

// Materials that a member asks for.
class ClanResourceRequest final : public ClanRecord {
public:
    std::string senderUserId, senderName;
    std::int64_t identifier = 0;
    std::string materialKey;
    std::int64_t max = 0, count = 0;  // how many the member wants, and has got
    std::int64_t nanostamp = 0;

private:
    const char* RecordName() const override { return "for ClanResourceRequest"; }
    void Fields(JsonFields& f) override;
};

class ClanResourceDonation final : public ClanRecord {
public:
    std::string playerUserId, playerName;
    std::int64_t count = 0, nanostamp = 0;

private:
    const char* RecordName() const override { return "for ClanResourceDonation"; }
    void Fields(JsonFields& f) override;
};

// Materials that one player has given to another. The server brings it until the game has stored it.
class ClanGift final : public ClanRecord {
public:
    std::int64_t nanostamp = 0;  // goes up from gift to gift
    std::int64_t request = 0;    // the identifier of the request
    std::string materialKey;
    std::int64_t count = 0;
    bool isGiven = false;                  // whether the player has given it, or got it
    std::string playerUserId, playerName;  // the other one

private:
    const char* RecordName() const override { return "for ClanGift"; }
    void Fields(JsonFields& f) override;
};

// What a member has given this week.
class ClanPlayerDonation final : public ClanRecord {
public:
    std::int64_t rank = 0;  // 1 for the member who has given most
    std::string playerUserId;
    std::int64_t count = 0;

private:
    const char* RecordName() const override { return "for ClanPlayerDonation"; }
    void Fields(JsonFields& f) override;
};

// --- What the client sends

struct ClanCreateInfo {
    std::string name, description;
    ClanJoinPolicy joinPolicy = ClanJoinPolicy::Undefined;
    std::string locale;
    std::int64_t requiredAvatarLevel = 0;
    std::string emblem;
};
struct ClanFindInfo {
    std::string clanName;
    std::int64_t avatarLevel = 0;
    std::string locale;
};
struct ClanPlayerUpdateInfo {
    std::string name;  // empty to keep the old one
    std::int64_t avatarLevel = 0;
    std::string avatarEquipment;
};

}  // namespace Qarn
