#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "art/Drawing.h"
#include "art/SvgReader.h"
#include "art/figures/Figure.h"

namespace Art {

// A drawing as a figure shows it. Lengths are the battlefield's units.
struct FigureDrawing {
    std::string name;  // in the sheet
    std::filesystem::path file;
    Coloring coloring;
    double size = 1;  // of what the file draws
    double width = 0, height = 0;
    Point pivot{};  // from the lower left

    // The point opposite the pivot.
    Point End() const { return Point(width, height) - 2.0 * pivot; }
};

// The drawings of a project, from which its figures are put together.
class DrawingList {
public:
    explicit DrawingList(SvgReader& reader) : reader_(reader) {}

    SvgReader& Reader() const { return reader_; }

    // Its number. It is added when it is first asked for.
    int Require(const std::string& name, const std::filesystem::path& file, const Coloring& coloring, double size);
    const std::vector<FigureDrawing>& All() const { return drawings_; }

    // As SVG, and as pixels.
    pugi::xml_document Read(const FigureDrawing& drawing) const;
    std::vector<Drawing> Draw(double pixelsPerUnit) const;

private:
    std::string UnusedName(std::string name, const Coloring& coloring) const;

    SvgReader& reader_;
    std::vector<FigureDrawing> drawings_;
};

}  // namespace Art
