#pragma once

#include <memory>
#include <utility>

#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/base/DateTime.h"
#include "engine/files/PlayerFiles.h"
#include "network/DefaultApiServer.h"
#include "network/ServerConnection.h"
#include "server/Server.h"
#include "shell/GameManager.h"
#include "support/Await.h"

namespace Qarn {

// A test that runs over midnight would find other goods, quests and events than it began with. So in the last hour of a
// day, the servers of the tests have the next day already. All games that a test starts have the same clock.
inline const Engine::TimeSpan ClockLead =
    Engine::TimeSpan::FromHours(Engine::DateTime::UtcNow().TimeOfDay() >= Engine::TimeSpan::FromHours(23) ? 1 : 0);

inline Engine::DateTime TestTime() { return Engine::DateTime::UtcNow() + ClockLead; }

// Starts the player's own server, as the game does, but with the clock of the tests or another one.
inline void ConnectToOwnServer(Engine::App& app, Engine::DateTime (*clock)() = &TestTime) {
    GameManager& game = *GameManager::Instance();
    Engine::Await(app, game.ConfigurationLoaded());
    ServerSetup setup = ServerSetup::From(*game.LibraryManager());
    setup.database = Engine::PlayerFiles::FindPath("server.db").value_or(setup.database);
    setup.deviceClock = clock;
    const ServerKeys keys = setup.keys;
    auto server = std::make_shared<Server>(std::move(setup));
    game.ConnectTo({.urls = {}, .keys = keys, .executor = std::make_unique<LocalRequestExecutor>(std::move(server))});
}

}  // namespace Qarn
