#pragma once

#include <span>

namespace Qarn {

// Prints how often each grade of the assaults is won under each affinity, by which cards, and what assaults bring in 30
// days. The words are the number of battles. Returns whether the battles are neither too hard nor too easy.
bool CheckAssaults(std::span<char*> words);

}  // namespace Qarn
