#pragma once

namespace Qarn {

// Prints what the merchant is worth to players who visit him each day for a month, compared with those who don't.
void PrintMerchant();

}  // namespace Qarn
