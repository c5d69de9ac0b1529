#pragma once

#include <span>

namespace Qarn {

// Prints how often each grade of the raids is won, and what raids bring in 30 days. The words are names of raids and
// the number of battles; all raids without. Returns whether the battles are neither too hard nor too easy.
bool CheckRaids(std::span<char*> words);

}  // namespace Qarn
