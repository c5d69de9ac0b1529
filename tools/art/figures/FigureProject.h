#pragma once

#include <filesystem>
#include <set>
#include <vector>

#include "art/figures/DrawingList.h"
#include "art/figures/Figure.h"

namespace Art {

// The figures of a folder, and the drawings that they use.
struct FigureProject {
    FigureProject(const std::filesystem::path& folder, SvgReader& reader);

    DrawingList drawings;
    std::vector<Figure> figures;
    std::set<std::filesystem::path> files;  // of the figures and those that they extend
};

// Builds OUTPUT.scml, its sprite sheet, and the dependency file OUTPUT.d.
void BuildFigures(const std::filesystem::path& folder, const std::filesystem::path& output);

}  // namespace Art
