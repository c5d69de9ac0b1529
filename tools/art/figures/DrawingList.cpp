/*
 * Keeps one entry for each combination of file, colours and size, and draws them all later.
 * Figures refer to entries by index, which stays valid because entries are only appended. Lengths
 * and pivots are taken from the SVG when an entry is added.
 */
#include "art/figures/DrawingList.h"

#include <fmt/format.h>

#include <algorithm>

namespace Art {

int DrawingList::Require(const std::string& name, const std::filesystem::path& file, const Coloring& coloring,
                         double size) {
    // The name isn't compared: a second name for the same look gets the existing entry and its
    // sprite.
    const auto found = std::ranges::find_if(drawings_, [&](const FigureDrawing& drawing) {
        return drawing.file == file && drawing.coloring == coloring && drawing.size == size;
    });
    if (found != drawings_.end()) return static_cast<int>(found - drawings_.begin());

    FigureDrawing drawing{UnusedName(name, coloring), file, coloring, size};
    const pugi::xml_document svg = Read(drawing);
    const Size whole = SizeOf(svg.document_element());
    const auto [pivotX, pivotY] = PivotOf(svg.document_element());
    // The viewBox has the file's own units, so the size is applied here: a width of 40 at size 0.5
    // gives 20, and a pivot at 0.25 of it gives 5.
    drawing.width = whole.width * size, drawing.height = whole.height * size;
    drawing.pivot = {pivotX * drawing.width, pivotY * drawing.height};
    drawings_.push_back(std::move(drawing));
    return static_cast<int>(drawings_.size()) - 1;
}

// Figures of one project may show the same drawing in different colours and sizes.
std::string DrawingList::UnusedName(std::string name, const Coloring& coloring) const {
    if (coloring.isShaded) name += "_shaded";
    const auto isUsed = [&](const std::string& wanted) {
        return std::ranges::count(drawings_, wanted, &FigureDrawing::name) > 0;
    };
    std::string unused = name;
    // The second "arm" becomes "arm-2", the third "arm-3".
    for (int number = 2; isUsed(unused); ++number) unused = fmt::format("{}-{}", name, number);
    return unused;
}

pugi::xml_document DrawingList::Read(const FigureDrawing& drawing, double scale) const {
    return reader_.Read(drawing.file, drawing.coloring, drawing.size * scale);
}

std::vector<Drawing> DrawingList::Draw(double pixelsPerUnit) const {
    std::vector<Drawing> drawn;
    for (const FigureDrawing& drawing : drawings_) {
        try {
            drawn.push_back(Art::Draw(drawing.name, Read(drawing), pixelsPerUnit * drawing.size));
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}: {}", drawing.file.string(), error.what()));
        }
    }
    return drawn;
}

}  // namespace Art
