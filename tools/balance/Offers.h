#pragma once

namespace Qarn {

// Prints what each offer of the shop really saves. Returns false if one says something else.
bool CheckOffers();

}  // namespace Qarn
