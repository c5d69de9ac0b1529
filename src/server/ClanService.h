#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "clans/ClanEnums.h"
#include "data/json/Json.h"
#include "engine/http/Http.h"
#include "network/ApiServerConfig.h"
#include "server/ClanQuestsService.h"
#include "server/Database.h"
#include "server/ServerCall.h"

namespace Qarn {

// What the clan rules need to know about the game's content.
struct ClanServiceSetup {
    std::unordered_map<std::string, std::int32_t> materialTiers;  // of the materials that players can ask for, by key
    std::vector<std::int32_t> vipBonuses;  // by VIP level: how many percent more materials players can give
    std::shared_ptr<const ClanQuestsSetupData> quests = std::make_shared<ClanQuestsSetupData>();
};

// The clans: who is in them, what they say, and what they give to each other. It checks each request by itself,
// whatever the client shows. Called by the server, one request at a time.
class ClanService {
public:
    ClanService(Database& db, ClanServiceSetup setup);

    using Handler = std::function<Engine::HttpResponse(const ServerCall&)>;
    // Calls `add` for each kind of request.
    void AddRoutes(const ApiServerConfig& paths, const std::function<void(const std::string&, Handler)>& add);

    // Updates the names of an earlier version, which only knew the upper case of A to Z.
    void NormalizeNames();
    // Moves what happened while the server's clock was wrong from the future to the present. Otherwise nobody could ask
    // for materials again before that day.
    void CorrectStamps(Engine::DateTime now);
    // The player's account was deleted.
    void RemovePlayer(const std::string& username, Engine::DateTime now);
    // Erases what others still see of a player who was removed: lines in chats, and the name on gifts.
    void ErasePlayer(const std::string& username);

private:
    // A player's own record. It exists from the player's first request on.
    struct Player {
        std::string name, displayName, clan, equipment;  // `name` is that of the account
        ClanPlayerRank rank = ClanPlayerRank::Undefined;
        ClanPlayerState state = ClanPlayerState::Undefined;
        std::int64_t avatarLevel = 0, deckScore = 0, version = 0;
        std::int64_t requestId = 0, requestStamp = 0, joinedStamp = 0, lastSeenStamp = 0;

        bool IsMember() const { return state == ClanPlayerState::Member || state == ClanPlayerState::Accepted; }
        ClanQuestsService::Player InQuests() const { return {name, displayName, IsMember() ? clan : ""}; }
    };

    using Failure = ClanFailure;

    // --- Requests
    Json Summary(const ServerCall& call, Player& me);
    Json Create(const ServerCall& call, Player& me);
    Json Update(const ServerCall& call, Player& me);
    Json Find(const ServerCall& call, Player& me);
    Json UpdatePlayer(const ServerCall& call, Player& me);
    Json Join(const ServerCall& call, Player& me);
    Json Leave(const ServerCall& call, Player& me);
    Json PollPlayers(const ServerCall& call, Player& me);
    Json PollSettings(const ServerCall& call, Player& me);
    Json Kick(const ServerCall& call, Player& me);
    Json AcceptOrReject(const ServerCall& call, Player& me);
    Json Acknowledge(const ServerCall& call, Player& me);
    Json ChangeRank(const ServerCall& call, Player& me);
    Json SendMessage(const ServerCall& call, Player& me);
    Json PollMessages(const ServerCall& call, Player& me);
    Json RequestResource(const ServerCall& call, Player& me);
    Json DonateResource(const ServerCall& call, Player& me);
    Json PollResourceRequests(const ServerCall& call, Player& me);
    Json PollDonationsOfWeek(const ServerCall& call, Player& me);
    Json GetQuestsSetup(const ServerCall& call, Player& me);
    Json GetQuests(const ServerCall& call, Player& me);
    Json SendQuestsProgress(const ServerCall& call, Player& me);

    // --- Players
    std::optional<Player> FindPlayer(const std::string& username);
    Player LoadPlayer(const std::string& username);
    void StorePlayer(const Player& player);
    // Returns the member or applicant of the caller's clan whom the request names.
    Player Target(const ServerCall& call, const Player& me);
    void LeaveClan(Player& player, ClanPlayerState state);
    Json PlayerJson(const Player& player) const;
    // Returns how many tokens the player has given today. A day begins with a donation and lasts for 24 hours. Forgets
    // what the player gave long ago.
    std::int64_t TokensOfDay(const std::string& username);
    std::int32_t VipBonus(const std::string& username);

    // --- Gifts. Materials that were given, for the games of both players: one gets them, the other pays. The summary
    // brings them, also after the clan was left, until the game says that its document has them.
    struct Gift {
        std::int64_t request;
        std::string material;
        std::int64_t count;
        bool isGiven;  // whether the player has given it, or got it
        std::string other, otherName;
    };
    void AddGift(const std::string& player, const Gift& gift);
    // Forgets those up to this stamp. Does nothing for 0.
    void ForgetGifts(const std::string& player, std::int64_t storedStamp);
    Json GiftsJson(const std::string& player);

    // --- Clans
    Json ClanJson(const std::string& clan);
    std::int64_t CountMembers(const std::string& clan);
    void ReadSettings(const ServerCall& call, const Player& me, const std::string& clan);
    // Makes clients fetch the list of members again.
    void PlayersChanged(const std::string& clan);
    void ResourcesChanged(const std::string& clan);
    void Post(const Player& sender, ClanMessageTypeText type, Json details);

    // Nanoseconds since 1970. Each is later than all before.
    std::int64_t NewStamp(Engine::DateTime now);

    Database& db_;
    const ClanServiceSetup setup_;
    ClanQuestsService quests_;
    std::int64_t lastStamp_ = 0;
    std::int64_t stamp_ = 0;  // of the request that is being answered
};

}  // namespace Qarn
