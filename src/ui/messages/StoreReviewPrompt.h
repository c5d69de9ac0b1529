#pragma once

namespace Qarn {

// Whether it is time to ask the player to rate the game: they know it well, haven't answered yet, and weren't asked
// recently.
bool ShouldShowRateAppPopup();

// Lets the store ask the player, at most every 14 days. Is called after a battle that went very well.
void TryShowNativeInAppReview();

// Asks the player with a popup of the game's own, for stores that can't. "Yes" leads to the store's page.
void OpenRateAppPopup();

}  // namespace Qarn
