#pragma once

#include <filesystem>
#include <optional>
#include <set>
#include <vector>

#include "art/figures/DrawingList.h"
#include "art/figures/Figure.h"

namespace Art {

// The figures of a folder, and the drawings that they share.
struct FigureProject {
    // Draws as finely as the game wants it, or with so many pixels for a unit.
    explicit FigureProject(const std::filesystem::path& folder, std::optional<double> pixelsPerUnit = std::nullopt);

    DrawingList drawings;
    std::vector<Figure> figures;
    std::set<std::filesystem::path> files;  // that all of it was made of
};

// Builds OUTPUT.scml, its sheet, and OUTPUT.d, which tells the build what they were made of.
void BuildFigures(const std::filesystem::path& folder, const std::filesystem::path& output);

}  // namespace Art
