#pragma once

#include <vector>

#include "engine/async/Promise.h"
#include "network/DefaultApiServer.h"

namespace Qarn {

// Lets the player choose between their game and those that this device has kept, such as after another device has
// played, too. Resolves when they have chosen.
Engine::Promise<> OfferKeptGames(std::vector<DefaultApiServer::KeptSave> games);
// Each change of the device can leave a game behind. Deletes those that have neither more progress nor other purchases
// than the player's, but for the latest.
void DeleteOutdatedGames(std::vector<DefaultApiServer::KeptSave>& games);
// Whether the lobby asks about a game: once, and only if it has more progress than that of the player.
bool IsWorthAsking(const DefaultApiServer::KeptSave& game);

}  // namespace Qarn
