#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/json/Json.h"
#include "map/AssaultId.h"
#include "map/InvasionId.h"
#include "network/Signatures.h"
#include "server/ClanService.h"
#include "server/ServerClock.h"
#include "server/SignInService.h"

namespace Qarn {

namespace GameConfigs {
class LibraryManager;
}

// What a server needs to know when it starts.
struct ServerSetup {
    std::string database = ":memory:";  // path of the file
    ServerKeys keys;
    // These events take turns.
    std::vector<InvasionId> invasions;
    std::vector<AssaultId> assaults;
    // Each timed offer is on sale for a weekend, and each gift there for a week, in turn.
    std::vector<std::string> timedOffers, gifts, vipGifts;
    // These timed offers are on sale together, once a year.
    std::vector<std::string> anniversaryOffers;
    ClanServiceSetup clans;
    // News of the game, for all servers: {"Titles": {"English": ...}, "Texts": ...}. New players only get those that
    // have "IsWelcome".
    std::vector<Json> news;
    // Whether other people's devices can reach it: then it doesn't believe what only the own game may say.
    bool isHosted = false;
    // Delivers the e-mails and text messages of a hosted server. The game's own server shows them to its only player.
    std::function<void(const SignInMessage&)> sendMessage = [](const SignInMessage&) {};
    ServerClock::DeviceClock deviceClock = &Engine::DateTime::UtcNow;

    // Takes the events and limits from the game's configuration, and the keys from the player's settings.
    static ServerSetup From(const GameConfigs::LibraryManager& configuration);
};

}  // namespace Qarn
