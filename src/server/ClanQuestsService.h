#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "clans/ClanEnums.h"
#include "clans/ClanQuests.h"
#include "clans/ClanQuestsSetupData.h"
#include "data/json/Json.h"
#include "server/Database.h"
#include "server/ServerCall.h"

namespace Qarn {

// A failure that the client explains to the player.
struct ClanFailure {
    ClanResult result;
};

// The boards of tasks that clans play. It reads the same setup file as the game, and counts no more of a battle than a
// task still needs. Times are in nanoseconds since 1970.
//
// All clans play the same season of four weeks. A clan gets its next board when it has completed the last one, but not
// more than one in a day and a half.
class ClanQuestsService {
public:
    ClanQuestsService(Database& db, std::shared_ptr<const ClanQuestsSetupData> setup);

    struct Player {
        std::string name, displayName;  // `name` is that of the account
        std::string clan;               // empty for players who are no members
    };

    // --- Requests
    // Adds which board the clan plays to its summary.
    void AddHeader(Json& summary, const std::string& clan, std::int64_t now);
    Json GetSetup(std::int64_t now) const;
    Json GetBoard(const ServerCall& call, const Player& me) const;
    // Adds a battle's progress to the board. Only the first of several requests for a battle counts.
    Json SendProgress(const ServerCall& call, const Player& me, std::int64_t now);

    // From when on the player can take part: a day after leaving another clan.
    std::int64_t CanJoinFrom(const std::string& player) const;
    void HandleLeft(const std::string& player, const std::string& clan, std::int64_t now);
    void HandleDisbanded(const std::string& clan);
    // The player's account was deleted. What they have done for their clans stays.
    void RemovePlayer(const std::string& player);

private:
    // What a clan plays.
    struct Stage {
        ClanQuestsAddress address;
        std::int64_t begin = 0;
        bool isComplete = false;
        std::int64_t version = 0;
    };

    ClanQuestsAddress AddressOf(std::int64_t season, std::int64_t stage) const;
    // Begins the next board if it is time for that.
    Stage GetStage(const std::string& clan, std::int64_t now);
    ClanQuestsBoard GetSum(const std::string& clan, const ClanQuestsAddress& address,
                           const ClanQuestsSetupBoard& setup) const;
    bool TakesPart(const Player& player, const std::string& clan, const ClanQuestsAddress& address) const;
    // Throws if the player can't add anything to the board.
    void CheckAccess(const Player& me, const std::string& clan, const ClanQuestsAddress& address, std::int64_t now);

    Database& db_;
    const std::shared_ptr<const ClanQuestsSetupData> setup_;
};

}  // namespace Qarn
