/*
 * Draws an overview of all units and props on every background and writes it as one image. Units
 * and Props collect the items once, and DrawPanel arranges them anew for each background, with the
 * units on a road and the props below. The panels are stacked into one page at the end. Items of
 * drawings point to their readers, so DrawLineup keeps those alive until it is done.
 */
#include "art/Lineup.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "art/Drawing.h"
#include "art/Item.h"
#include "art/Settings.h"
#include "art/Sheet.h"
#include "engine/files/AtomicFile.h"

namespace Art {

namespace fs = std::filesystem;
using Engine::Picture;

namespace {

constexpr double BattleScale = 1.4;  // pixels for a unit

// In units. One tile of a background is as wide as the page.
constexpr double Width = 1024, BackgroundHeight = 768, RoadWidth = 96, Gap = 12;

std::vector<Item> Units(const fs::path& art) {
    std::vector<std::string> names;
    for (const auto& entry : fs::directory_iterator(art / "figures/unit")) {
        const std::string folder = entry.path().filename().string();
        // A folder with an XML file of its own name is one unit. Otherwise each XML file in it is
        // a unit, named "unit/FOLDER/FILE".
        if (fs::exists(entry.path() / (folder + ".xml"))) {
            names.push_back("unit/" + folder);
            continue;
        }
        for (const auto& file : fs::directory_iterator(entry)) {
            if (file.path().extension() == ".xml")
                names.push_back(fmt::format("unit/{}/{}", folder, file.path().stem().string()));
        }
    }
    // The order of a directory_iterator is unspecified. Sorting keeps the image the same from run
    // to run.
    std::ranges::sort(names);
    std::vector<Item> items;
    for (const std::string& name : names) items.push_back(Item::OfFigure(name, {}, Settings(art / "figures")));
    return items;
}

// Towers and props: the drawings of all sheets that have the resolution of the battlefield.
std::vector<Item> Props(const fs::path& art, std::vector<std::unique_ptr<SvgReader>>& readers) {
    std::vector<fs::path> sheets;
    for (const auto& entry : fs::directory_iterator(art)) {
        const bool isSheet = entry.path().filename() != "figures" && fs::exists(entry.path() / "sheet.xml");
        if (isSheet && Settings(entry.path()).pixelsPerUnit == 2) sheets.push_back(entry.path());
    }
    std::ranges::sort(sheets);
    std::vector<Item> items;
    for (const fs::path& sheet : sheets) {
        // Items keep a pointer to their reader, which has to stay valid while the vector grows.
        // This is why the vector holds pointers.
        readers.push_back(std::make_unique<SvgReader>(Settings(sheet)));
        for (const fs::path& file : DrawingsIn(sheet)) {
            if (file.stem().string().find("shadow") != std::string::npos)
                continue;  // opaque in the drawing, faint in the game
            // One item for each color variant of the drawing.
            for (const std::string& color : readers.back()->Variants(file)) {
                items.push_back(Item::OfDrawing(file, color, {}, *readers.back()));
            }
        }
    }
    return items;
}

// Levels on sand and snow have roads of their own, because pale ones would not be visible there.
const char* RoadOn(const fs::path& background) {
    if (background.stem() == "desert") return "ground/clay.svg";
    if (background.stem() == "snow") return "ground/slush.svg";
    return "ground/path.svg";
}

// Fills a strip of the page with copies of a picture.
void AppendTiles(pugi::xml_node page, const pugi::xml_document& tile, double y, double height) {
    const Size size = SizeOf(tile.document_element());
    // Keeps the proportions: a road tile of 200 by 50 at height 96 is 384 wide, so three copies
    // cover the page. The last one runs over the edge.
    const double width = size.width * height / size.height;
    for (double x = 0; x < Width; x += width) {
        pugi::xml_node svg = page.append_copy(tile.document_element());
        svg.append_attribute("x") = x;
        svg.append_attribute("y") = y;
        svg.append_attribute("width") = width;
        svg.append_attribute("height") = height;
    }
}

// Draws items in rows, starting at `y`. Returns the lower end of the last row.
double Place(const std::vector<Item>& items, double y, pugi::xml_node page, const pugi::xml_document* road) {
    for (auto item = items.begin(); item != items.end();) {
        auto end = item;
        double width = Gap, top = 0, bottom = 0;
        // Fills the row while the next item and its gap still fit. Two items of 500 units don't:
        // 12 + 512 + 512 is more than 1024. The first item is taken however wide it is, or the
        // outer loop would never advance.
        while (end != items.end() && (end == item || width + end->Bounds().Width() + Gap <= Width)) {
            width += end->Bounds().Width() + Gap;
            top = std::max(top, end->Bounds().top), bottom = std::min(bottom, end->Bounds().bottom);
            ++end;
        }
        // From here on, `y` is the line on which the row stands. Bounds point up, so `top` is the
        // space needed above it.
        y += top + Gap;
        if (road) {
            AppendTiles(page, *road, y - RoadWidth / 2, RoadWidth);
            // The lower half of the road needs room even if no item reaches that far down.
            bottom = std::min(bottom, -RoadWidth / 2);
        }
        for (double x = Gap; item != end; ++item) {
            item->AppendTo(page).append_attribute("transform") =
                fmt::format("translate({} {})", x - item->Bounds().left, y).c_str();
            x += item->Bounds().Width() + Gap;
        }
        // `bottom` is zero or negative, so this moves down. A row from 0 with top 100 and bottom
        // -10 stands at 112 and ends at 134, or at 172 with a road.
        y += Gap - bottom;
    }
    return y;
}

Picture DrawPanel(const fs::path& background, const std::vector<Item>& units, const std::vector<Item>& props) {
    SvgReader reader{Settings(SheetOf(background))};
    const pugi::xml_document tile = reader.Read(background, {});
    const pugi::xml_document road = reader.Read(SheetOf(background) / RoadOn(background), {});
    pugi::xml_document document;
    // `under` is created before the rows so that the background lies behind them. It is filled
    // afterwards, when the height is known.
    pugi::xml_node page = document.append_child("svg"), under = page.append_child("g");
    const double height = Place(props, Place(units, 0, page, &road), page, nullptr);
    for (double y = 0; y < height; y += BackgroundHeight) AppendTiles(under, tile, y, BackgroundHeight);
    page.append_attribute("viewBox") = fmt::format("0 0 {} {}", Width, height).c_str();
    // The width is 1024 * 1.4 = 1433.6, rounded up to 1434 pixels.
    return Render(document, PixelsOf(Width, BattleScale), PixelsOf(height, BattleScale));
}

}  // namespace

void DrawLineup(const fs::path& art, const fs::path& output) {
    // Declared before the items, so that it is destroyed after them.
    std::vector<std::unique_ptr<SvgReader>> readers;
    const std::vector<Item> units = Units(art), props = Props(art, readers);
    std::vector<Picture> panels;
    for (const fs::path& background : DrawingsIn(art / "pictures/backgrounds")) {
        panels.push_back(DrawPanel(background, units, props));
    }
    Engine::WriteFileAtomically(output, Stacked(panels, {}).ToPng());
}

}  // namespace Art
