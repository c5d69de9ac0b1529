#include "art/Lineup.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <vector>

#include "art/Drawing.h"
#include "art/Settings.h"
#include "art/Sheet.h"
#include "art/figures/FigureFiles.h"
#include "art/figures/StillFigure.h"
#include "engine/files/AtomicFile.h"

namespace Art {

namespace fs = std::filesystem;
using Engine::Picture;

namespace {

constexpr double BattleScale = 1.4;  // pixels for a unit

// In units. One tile of a background is as wide as the page.
constexpr double Width = 1024, BackgroundHeight = 768, RoadWidth = 96, Gap = 12;

// Something on the battlefield. The origin of the drawing is the point at which it stands.
struct Item {
    pugi::xml_document drawing;
    Area area;
};

void Move(pugi::xml_node group, double x, double y) {
    group.append_attribute("transform") = fmt::format("translate({} {})", x, y).c_str();
}

Item FigureItem(const fs::path& art, std::string_view name) {
    const StillFigure figure(art, name, "idle", 0);
    Item item;
    figure.AppendTo(item.drawing);
    item.area = figure.Bounds();
    return item;
}

// Adds the crew of a tower. That of "archer_2" is the figure "towers/archer".
void AddCrew(Item& item, const fs::path& art, const fs::path& drawing, std::pair<double, double> place) {
    const std::string name = drawing.stem().string(), crew = "towers/" + name.substr(0, name.rfind('_'));
    if (!FigureFiles::Find(art / "figures", crew)) return;
    const StillFigure figure(art, crew, "idle", 0);
    const auto [x, y] = place;
    Move(figure.AppendTo(item.drawing.document_element()), x, -y);
    const Area& area = figure.Bounds();
    item.area.Include({area.left + x, area.bottom + y, area.right + x, area.top + y});
}

Item DrawingItem(const fs::path& art, const fs::path& file, const std::string& color, SvgReader& reader) {
    const pugi::xml_document drawing = reader.Read(file, {.color = color});
    const pugi::xml_node svg = drawing.document_element();
    const Size size = SizeOf(svg);
    const auto [pivotX, pivotY] = PivotOf(svg);
    const double left = -pivotX * size.width, bottom = -pivotY * size.height;
    Item item;
    Move(AppendDrawing(item.drawing.append_child("g"), drawing), left, -bottom - size.height);
    item.area = {left, bottom, left + size.width, bottom + size.height};
    if (const auto top = PointIn(svg, "top")) {
        AddCrew(item, art, file, {top->first + left, size.height - top->second + bottom});
    }
    return item;
}

std::vector<Item> Units(const fs::path& art) {
    std::vector<std::string> names;
    for (const auto& entry : fs::directory_iterator(art / "figures/unit")) {
        names.push_back("unit/" + entry.path().stem().string());
    }
    std::ranges::sort(names);
    std::vector<Item> items;
    for (const std::string& name : names) items.push_back(FigureItem(art, name));
    return items;
}

// Towers and props: the drawings of all sheets that have the resolution of the battlefield.
std::vector<Item> Props(const fs::path& art) {
    std::vector<fs::path> sheets;
    for (const auto& entry : fs::directory_iterator(art)) {
        const bool isSheet = entry.path().filename() != "figures" && fs::exists(entry.path() / "sheet.xml");
        if (isSheet && Settings(entry.path()).pixelsPerUnit == 2) sheets.push_back(entry.path());
    }
    std::ranges::sort(sheets);
    std::vector<Item> items;
    for (const fs::path& sheet : sheets) {
        SvgReader reader{Settings(sheet)};
        for (const fs::path& file : DrawingsIn(sheet)) {
            for (const std::string& color : reader.Variants(file)) {
                items.push_back(DrawingItem(art, file, color, reader));
            }
        }
    }
    return items;
}

// Fills a strip of the page with copies of a picture.
void AppendTiles(pugi::xml_node page, const pugi::xml_document& tile, double y, double height) {
    const Size size = SizeOf(tile.document_element());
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
        while (end != items.end() && (end == item || width + end->area.Width() + Gap <= Width)) {
            width += end->area.Width() + Gap;
            top = std::max(top, end->area.top), bottom = std::min(bottom, end->area.bottom);
            ++end;
        }
        y += top + Gap;
        if (road) {
            AppendTiles(page, *road, y - RoadWidth / 2, RoadWidth);
            bottom = std::min(bottom, -RoadWidth / 2);
        }
        for (double x = Gap; item != end; ++item) {
            pugi::xml_node group = page.append_child("g");
            group.append_copy(item->drawing.document_element());
            Move(group, x - item->area.left, y);
            x += item->area.Width() + Gap;
        }
        y += Gap - bottom;
    }
    return y;
}

Picture DrawPanel(const fs::path& background, const std::vector<Item>& units, const std::vector<Item>& props) {
    SvgReader reader{Settings(SheetOf(background))};
    const pugi::xml_document tile = reader.Read(background, {});
    const pugi::xml_document road = reader.Read(SheetOf(background) / "ground/path.svg", {});
    pugi::xml_document document;
    pugi::xml_node page = document.append_child("svg"), under = page.append_child("g");
    const double height = Place(props, Place(units, 0, page, &road), page, nullptr);
    for (double y = 0; y < height; y += BackgroundHeight) AppendTiles(under, tile, y, BackgroundHeight);
    page.append_attribute("viewBox") = fmt::format("0 0 {} {}", Width, height).c_str();
    return Render(document, PixelsOf(Width, BattleScale), PixelsOf(height, BattleScale));
}

}  // namespace

void DrawLineup(const fs::path& art, const fs::path& output) {
    const std::vector<Item> units = Units(art), props = Props(art);
    std::vector<Picture> panels;
    for (const fs::path& background : DrawingsIn(art / "pictures/backgrounds")) {
        panels.push_back(DrawPanel(background, units, props));
    }
    Engine::WriteFileAtomically(output, Stacked(panels, {}).ToPng());
}

}  // namespace Art
