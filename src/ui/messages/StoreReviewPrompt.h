#pragma once

namespace Qarn {

// Lets the store ask the player to rate the game, at most every 14 days, and not before they know it well. Is called
// after a battle that went very well.
void TryShowNativeInAppReview();

}  // namespace Qarn
