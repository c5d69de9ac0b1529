#pragma once

#include <cstddef>

// Returns how often this program has allocated memory.
std::size_t Allocations();
