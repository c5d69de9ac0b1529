#pragma once

namespace Qarn {

// A gift for players who link their wallet on a page of the web. The server sends it.

// Whether the shop has it: while the remote configuration says so and has the address, until the player has the gift.
bool IsWalletOfferAvailable();
bool HasSeenWalletOffer();
void MarkWalletOfferSeen();

}  // namespace Qarn
