/*
 * Turns a table of cards into one SVG picture for each card. ReadCards parses the table and passes
 * every element to ReadCard, which puts a backdrop into a new picture and an item on top of it.
 * The item is scaled to fit and then placed in the card's own units. Files that are used are made
 * known to the SvgReader on the way.
 */
#include "art/Cards.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "art/Item.h"
#include "art/figures/FigureFiles.h"
#include "engine/files/AtomicFile.h"
#include "engine/files/Xml.h"

namespace Art {

namespace fs = std::filesystem;

namespace {

// In units. The ground is measured from the top; below it the card shows stars and a number.
constexpr double Width = 180, Height = 248, Ground = 202;
// The box that an item fills at size 1.
constexpr double ContentWidth = 150, ContentHeight = 168;

// A figure takes precedence if the card names both. Without an animation and a time, it shows the
// start of "idle".
Item ItemOf(pugi::xml_node card, const fs::path& art, SvgReader& reader) {
    const Moment moment{card.attribute("animation").as_string("idle"), card.attribute("time").as_double()};
    if (const auto name = card.attribute("figure")) return Item::OfFigure(name.value(), moment, reader.SheetSettings());
    const std::string name = card.attribute("drawing").value();
    if (name.empty()) throw std::runtime_error("it shows neither a figure nor a drawing");
    return Item::OfDrawing(art / (name + ".svg"), "", moment, reader);
}

// As large as possible, in the middle. Figures and towers stand on the ground.
void AppendItem(pugi::xml_node svg, pugi::xml_node card, const Item& item) {
    const Area& area = item.Bounds();
    // The tighter side decides: an area of 100 by 84 could grow by 1.5 or by 2, and gets 1.5.
    const double scale =
        std::min(ContentWidth / area.Width(), ContentHeight / area.Height()) * card.attribute("size").as_double(1);
    const auto [offsetX, offsetY] = PointIn(card, "at").value_or(std::pair(0.0, 0.0));
    // Puts the middle of the area at 90. From -20 to 60 at scale 1.5, x is 60, and the item
    // reaches from 30 to 150.
    const double x = Width / 2 - scale * (area.left + area.right) / 2;
    // Bounds have a y axis that points up, but that of SVG points down. This is why the middle is
    // added here, and why a positive offset is subtracted below.
    const double y = item.Stands() ? Ground : Height / 2 + scale * (area.top + area.bottom) / 2;
    item.AppendTo(svg, scale).append_attribute("transform") =
        fmt::format("translate({} {}) scale({})", x + offsetX, y - offsetY, scale).c_str();
}

NamedSvg ReadCard(pugi::xml_node card, const fs::path& table, SvgReader& reader) {
    RequireAttributes(card, {"name", "backdrop", "color", "figure", "drawing", "animation", "time", "size", "at"});
    NamedSvg picture{card.attribute("name").value(), table, {}};
    if (picture.name.empty()) throw std::runtime_error("it has no name");
    pugi::xml_node svg = picture.svg.append_child("svg");
    svg.append_attribute("viewBox") = fmt::format("0 0 {} {}", Width, Height).c_str();
    const fs::path backdrop =
        table.parent_path() / "parts/backdrops" / (card.attribute("backdrop").value() + std::string(".svg"));
    // Has to come before the item, because SVG paints later elements over earlier ones.
    AppendDrawing(svg, reader.Read(backdrop, {.color = card.attribute("color").value()}));

    const Item item = ItemOf(card, table.parent_path().parent_path(), reader);
    // A figure is loaded without the reader, so its files have to be added here.
    reader.AddFiles(item.Files());
    AppendItem(svg, card, item);
    return picture;
}

}  // namespace

std::vector<NamedSvg> ReadCards(const fs::path& table, SvgReader& reader) {
    reader.AddFiles({table});
    const std::string text = Engine::ReadFile(table).value();
    pugi::xml_document document;
    const auto result = document.load_buffer(text.data(), text.size());
    if (!result) throw std::runtime_error(Engine::WithLine(table.string(), text, result.offset, result.description()));
    std::vector<NamedSvg> pictures;
    try {
        ForEachChild(document.document_element(), [&](pugi::xml_node card) {
            RequireKnown("element", card.name(), {"card"});
            pictures.push_back(ReadCard(card, table, reader));
        });
    } catch (const ElementError& error) {
        throw std::runtime_error(Engine::WithLine(table.string(), text, error.offset, error.what()));
    }
    return pictures;
}

}  // namespace Art
