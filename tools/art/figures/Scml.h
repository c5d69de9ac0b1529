#pragma once

#include <vector>

#include "art/figures/DrawingList.h"
#include "art/figures/Figure.h"
#include "engine/animation/ScmlProject.h"

namespace Art {

constexpr double ScmlPixelsPerUnit = 2;

// Returns an SCML project with the figures as its entities and the drawings as its files.
Engine::ScmlProject ToScml(const std::vector<Figure>& figures, const DrawingList& drawings);

}  // namespace Art
