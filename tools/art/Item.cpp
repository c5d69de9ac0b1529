/*
 * Builds figures and drawings as items that share one kind of coordinates: the origin is the
 * pivot, and y points up. The factories compute positions and bounds, and AppendTo writes the
 * parts into an SVG, where y points down. A drawing is read again there with the final scale, so
 * its reader has to outlive the item.
 */
#include "art/Item.h"

#include <fmt/format.h>

#include "art/Drawing.h"
#include "art/figures/FigureFiles.h"

namespace Art {

namespace fs = std::filesystem;

namespace {

void Move(pugi::xml_node group, Point position) {
    group.append_attribute("transform") = fmt::format("translate({} {})", position.real(), -position.imag()).c_str();
}

}  // namespace

Item Item::OfFigure(std::string_view name, const Moment& moment, const Settings& settings) {
    Item item;
    item.figure_ = std::make_shared<StillFigure>(name, moment, settings);
    item.bounds_ = item.figure_->Bounds();
    return item;
}

Item Item::OfDrawing(const fs::path& file, const std::string& color, const Moment& crewMoment, SvgReader& reader) {
    Item item;
    item.drawing_ = file, item.color_ = color, item.reader_ = &reader;
    const pugi::xml_document drawing = reader.Read(file, {.color = color});
    const pugi::xml_node svg = drawing.document_element();
    item.stands_ = !svg.attribute("pivot").empty();
    const Size size = SizeOf(svg);
    const auto [pivotX, pivotY] = PivotOf(svg);
    // With the pivot (0.5, 0.1) and a size of 100 by 100, the upper left corner is at (-50, 90).
    item.drawingPosition_ = {-pivotX * size.width, (1 - pivotY) * size.height};
    item.bounds_.Include(item.drawingPosition_);
    item.bounds_.Include(item.drawingPosition_ + Point(size.width, -size.height));

    // Cuts off the last underscore and what follows. A name without one is kept whole.
    const std::string name = file.stem().string(), crew = "towers/" + name.substr(0, name.rfind('_'));
    const auto top = PointIn(svg, "top");
    const fs::path art = SheetOf(file).parent_path();
    // A crew needs both a "top" to stand on and a figure of that name.
    if (!top || !FigureFiles::Find(art / "figures", crew)) return item;
    item.figure_ = std::make_shared<StillFigure>(crew, crewMoment, reader.SheetSettings());
    item.figurePosition_ = item.drawingPosition_ + Point(top->first, -top->second);
    item.bounds_.Include(item.figure_->Bounds().Moved(item.figurePosition_));
    return item;
}

pugi::xml_node Item::AppendTo(pugi::xml_node parent, double scale) const {
    pugi::xml_node group = parent.append_child("g");
    // The drawing comes first, so that the crew stands in front of it.
    if (reader_) Move(AppendDrawing(group, reader_->Read(drawing_, {.color = color_}, scale)), drawingPosition_);
    if (figure_) Move(figure_->AppendTo(group, scale), figurePosition_);
    return group;
}

std::set<fs::path> Item::Files() const { return figure_ ? figure_->Files() : std::set<fs::path>(); }

}  // namespace Art
