#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "art/Drawing.h"
#include "art/SvgReader.h"
#include "art/figures/Figure.h"

namespace Art {

// A drawing with the colours and the size in which figures show it. Lengths are in units of the battlefield.
struct FigureDrawing {
    std::string name;  // name of its sprite
    std::filesystem::path file;
    Coloring coloring;
    double size = 1;  // scale of the file's drawing
    double width = 0, height = 0;
    Point pivot{};  // relative to the lower left corner

    // The point opposite the pivot.
    Point End() const { return Point(width, height) - 2.0 * pivot; }
};

// The drawings that a project's figures use.
class DrawingList {
public:
    explicit DrawingList(SvgReader& reader) : reader_(reader) {}

    SvgReader& Reader() const { return reader_; }

    // Returns the index of a drawing. Adds it if it isn't in the list.
    int Require(const std::string& name, const std::filesystem::path& file, const Coloring& coloring, double size);
    const std::vector<FigureDrawing>& All() const { return drawings_; }

    // These return a drawing as SVG, and all drawings as pixels.
    pugi::xml_document Read(const FigureDrawing& drawing, double scale = 1) const;
    std::vector<Drawing> Draw(double pixelsPerUnit) const;

private:
    std::string UnusedName(std::string name, const Coloring& coloring) const;

    SvgReader& reader_;
    std::vector<FigureDrawing> drawings_;
};

}  // namespace Art
