#pragma once

namespace Qarn {

// Prints how many new cards players get in ten weeks, and how many have enough for the battles that ask for rarities.
void PrintMonth();

}  // namespace Qarn
