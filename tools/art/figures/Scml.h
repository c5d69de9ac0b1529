#pragma once

#include <string>
#include <vector>

#include "art/figures/DrawingList.h"
#include "art/figures/Figure.h"

namespace Art {

constexpr double ScmlPixelsPerUnit = 2;

// The figures as entities of one SCML project, whose files are the drawings.
std::string ToScml(const std::vector<Figure>& figures, const DrawingList& drawings);

}  // namespace Art
