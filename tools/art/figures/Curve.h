#pragma once

#include <vector>

#include "art/figures/Figure.h"

namespace Art {

// Tolerance for comparing times.
constexpr double Epsilon = 1e-6;

// Interpolates between keys, which are sorted by time. Before the first and after the last key the value is constant.
double ValueAt(const std::vector<Key>& keys, double time);
// Returns the value of the last key up to the time, without interpolation.
double StepAt(const std::vector<Key>& keys, double time);

// Returns the keys of a looping animation together with those of the loops before and after it.
std::vector<Key> Repeated(const std::vector<Key>& keys, double length);

}  // namespace Art
