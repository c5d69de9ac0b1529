#pragma once

#include "engine/async/Promise.h"

namespace Qarn {

// Lets the player choose between their game and those that this device has kept, such as after another device has
// played, too. Resolves when they have chosen. The lobby only asks about new ones with more progress than the player
// has.
enum class KeptGames { New, All };
bool HasKeptGames(KeptGames which);
Engine::Promise<> OfferKeptGames(KeptGames which);

}  // namespace Qarn
