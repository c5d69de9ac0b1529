/*
 * Renders the drawings of the given files into the cells of one page and writes the page as a PNG.
 * A card file yields its cards, another file one drawing for each colour variant, and each file is
 * read with the settings of its own sheet. All drawings are collected first, because their number
 * decides the size of the page. Files with a `top` and a `pivot` also get a printed row on the
 * way.
 */
#include "art/Look.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "art/Cards.h"
#include "art/Drawing.h"
#include "art/Settings.h"
#include "art/SvgReader.h"
#include "engine/files/AtomicFile.h"

namespace Art {

namespace fs = std::filesystem;
using Engine::Color32;
using Engine::Picture;

namespace {

constexpr int Large = 256, Small = 60, Gap = 12, Columns = 6;
constexpr int CellWidth = Large + 2 * Gap, CellHeight = Large + Small + 4 * Gap;
constexpr Color32 Light{242, 226, 190, 255}, Dark{64, 78, 92, 255};

void Fill(Picture& page, int left, int bottom, int width, int height, Color32 color) {
    for (int y = bottom; y < bottom + height; ++y) {
        for (int x = left; x < left + width; ++x) page.At(x, y) = color;
    }
}

// Draws an SVG centred in a square.
void PaintCentered(Picture& page, const pugi::xml_document& svg, int left, int bottom, int side) {
    const Size size = SizeOf(svg.document_element());
    const double scale = side / std::max(size.width, size.height);
    // A very flat drawing would round to no pixels at all: 300 x 1 in a square of 60 has the scale
    // 0.2 and a height of 0.2, which becomes 1.
    const int width = std::max(1L, std::lround(size.width * scale)),
              height = std::max(1L, std::lround(size.height * scale));
    Paint(page, Render(svg, width, height), left + (side - width) / 2, bottom + (side - height) / 2);
}

// Prints the values that a tower's file needs: the anchor of the picture, and the position of the crew.
void PrintTowerRows(const fs::path& file, pugi::xml_node svg) {
    const auto top = PointIn(svg, "top"), pivot = PointIn(svg, "pivot");
    if (!top || !pivot) return;
    const auto [anchorX, anchorY] = PivotOf(svg);
    // In an SVG, y grows downwards, so the difference is turned around: pivot "50 90" and top "48
    // 20" print the position -2 70.
    fmt::print("png {}.png {:.3f} {:.3f}    crew: pos {:.4g} {:.4g}\n", file.stem().string(), anchorX, anchorY,
               top->first - pivot->first, pivot->second - top->second);
}

}  // namespace

void DrawOverview(const std::vector<fs::path>& files, const fs::path& output) {
    std::vector<pugi::xml_document> drawings;
    for (const fs::path& file : files) {
        SvgReader reader{Settings(SheetOf(file))};
        if (file.extension() == ".xml") {
            for (NamedSvg& card : ReadCards(file, reader)) drawings.push_back(std::move(card.svg));
            continue;
        }
        for (const std::string& variant : reader.Variants(file)) {
            drawings.push_back(reader.Read(file, {.color = variant}));
            PrintTowerRows(file, drawings.back().document_element());
        }
    }

    const int count = static_cast<int>(drawings.size());
    const int rows = (count + Columns - 1) / Columns;
    Picture page(std::min(count, Columns) * CellWidth, rows * CellHeight, Light);
    for (int i = 0; i < count; ++i) {
        // Row 0 gets the largest y, so the first drawings are in the top row.
        const int left = i % Columns * CellWidth + Gap, bottom = (rows - 1 - i / Columns) * CellHeight + Gap;
        PaintCentered(page, drawings[i], left, bottom + Small + 2 * Gap, Large);
        PaintCentered(page, drawings[i], left + Gap, bottom, Small);
        // The dark square has to be filled before the picture is painted on it. It is 6 pixels
        // larger on each side.
        Fill(page, left + CellWidth / 2, bottom - Gap / 2, Small + Gap, Small + Gap, Dark);
        PaintCentered(page, drawings[i], left + CellWidth / 2 + Gap / 2, bottom, Small);
    }
    Engine::WriteFileAtomically(output, page.ToPng());
}

}  // namespace Art
