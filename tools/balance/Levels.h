#pragma once

#include <span>

namespace Qarn {

// Plays levels as the words of the command line say, and prints how hard they are. Returns false if they were checked,
// and one isn't as it should be.
bool PlayLevels(std::span<char*> words);

}  // namespace Qarn
