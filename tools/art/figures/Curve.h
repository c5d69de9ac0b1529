#pragma once

#include <vector>

#include "art/figures/Figure.h"

namespace Art {

// How much times may differ that were computed in different ways.
constexpr double Epsilon = 1e-6;

// The value at a time. Keys are in order; before the first and after the last it stays as it is.
double ValueAt(const std::vector<Key>& keys, double time);
// The same for what changes at once.
double StepAt(const std::vector<Key>& keys, double time);

// The keys of a loop, with those of the rounds before and after it.
std::vector<Key> Repeated(const std::vector<Key>& keys, double length);

}  // namespace Art
