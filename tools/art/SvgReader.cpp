/*
 * Reads drawings written in an extended form of SVG and turns them into plain SVG. Read parses a
 * file, builds its stack of parts if it has one, sets the default outline and lets Expand rewrite
 * the tree: colour names become values, shapes clip their children, and `use` elements are
 * replaced by other drawings or figures. Inserted drawings go through Read again, with the scale
 * and colours passed down. The reader collects the files it opens and numbers the drawings, so one
 * reader should serve all drawings whose dependencies belong together.
 */
#include "art/SvgReader.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <iterator>
#include <sstream>
#include <stdexcept>

#include "art/figures/StillFigure.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Art {

namespace fs = std::filesystem;
using namespace std::string_view_literals;

namespace {

constexpr std::string_view Shapes[] = {"path", "rect", "circle", "ellipse", "polygon"};
// Attributes that apply to a shape together with its children.
constexpr const char* SharedAttributes[] = {"id", "transform", "opacity"};
constexpr std::pair<const char*, const char*> Outline[] = {
    {"stroke", "$ink"}, {"stroke-linejoin", "round"}, {"stroke-linecap", "round"}};

// Attributes of the root that its children don't inherit.
constexpr std::string_view RootAttributes[] = {"viewBox", "pivot", "top", "border", "colors", "stack", "repeats"};

bool IsShape(pugi::xml_node node) { return std::count(std::begin(Shapes), std::end(Shapes), node.name()) > 0; }

// Returns whether the node is a coloured line outside of any shape. Such lines get an outline.
bool IsLine(pugi::xml_node node) {
    const std::string_view stroke = node.attribute("stroke").value();
    if (!IsShape(node) || !stroke.starts_with('$') || stroke == "$ink") return false;
    // The stroke of a line inside a shape is a detail of that shape, so it gets no outline of its
    // own. The loop ends above the document node, whose parent is null.
    while ((node = node.parent())) {
        if (IsShape(node)) return false;
    }
    return true;
}

// Returns whether an attribute `colors` has replacements such as "grey: slate", and not the names of variants.
bool IsExchange(std::string_view colors) { return colors.find(':') != std::string_view::npos; }

// Returns a copy of the list, so that callers can insert, move and remove siblings while they go
// through it. Text and comments are left out.
std::vector<pugi::xml_node> Elements(pugi::xml_node parent) {
    std::vector<pugi::xml_node> elements;
    for (const pugi::xml_node node : parent.children()) {
        if (node.type() == pugi::node_element) elements.push_back(node);
    }
    return elements;
}

void Set(pugi::xml_node node, const char* attribute, const std::string& value) {
    // Removing the attribute first keeps it from appearing twice. It does nothing if there is
    // none.
    node.remove_attribute(attribute);
    node.append_attribute(attribute) = value.c_str();
}

pugi::xml_node AppendWithoutChildren(pugi::xml_node parent, pugi::xml_node shape) {
    pugi::xml_node copy = parent.append_child(shape.name());
    for (const pugi::xml_attribute attribute : shape.attributes()) copy.append_copy(attribute);
    return copy;
}

// Makes a seamless texture: parts that cross an edge continue at the opposite edge, in the same drawing order.
void MakeSeamless(pugi::xml_node svg) {
    const Size size = SizeOf(svg);
    for (const pugi::xml_node part : Elements(svg)) {
        for (const int row : {-1, 0, 1}) {
            for (const int column : {-1, 0, 1}) {
                // In a tile 100 wide, a circle that reaches from 93 to 103 is cut at the right
                // edge, and its copy moved by -100 fills 0 to 3 at the left. All nine copies take
                // the place of the part, so that later parts still cover them.
                pugi::xml_node copy = svg.insert_child_before("g", part);
                Set(copy, "transform", fmt::format("translate({} {})", column * size.width, row * size.height));
                copy.append_copy(part);
            }
        }
        svg.remove_child(part);
    }
}

}  // namespace

SvgReader::SvgReader(const Settings& sheet) : palette_(sheet.palette), settings_(sheet), files_{sheet.palette} {
    // The file is optional, and the dependencies shouldn't name one that doesn't exist.
    if (fs::exists(sheet.file)) files_.insert(sheet.file);
}

pugi::xml_document SvgReader::Parse(const fs::path& file) {
    // Remembers the file before it is loaded. This also covers parts that are only parsed for
    // their size or pivot.
    files_.insert(file);
    pugi::xml_document document;
    const auto result = document.load_file(file.c_str());
    if (!result) throw std::runtime_error(file.string() + ": " + result.description());
    return document;
}

// Returns at least one entry: "red blue" gives two variants, while a missing attribute or a list
// of replacements gives a single empty name.
std::vector<std::string> SvgReader::Variants(const fs::path& file) {
    const std::string text = Parse(file).document_element().attribute("colors").value();
    if (IsExchange(text)) return {""};
    std::istringstream colors(text);
    std::vector<std::string> variants{std::istream_iterator<std::string>(colors), {}};
    if (variants.empty()) variants.emplace_back();
    return variants;
}

pugi::xml_document SvgReader::Read(const fs::path& file, const Coloring& requested, double scale) {
    // `open_` holds the chain of drawings that are being read right now. A file that is already in
    // it would include itself without end. Using the same part twice side by side is fine, because
    // it is taken off the chain after each reading.
    if (std::count(open_.begin(), open_.end(), file)) throw std::runtime_error(file.string() + " is a part of itself");
    open_.push_back(file);
    pugi::xml_document document = Parse(file);
    pugi::xml_node svg = document.document_element();
    // Has to run first: it adds the `use` elements that Expand replaces, and the viewBox that
    // MakeSeamless needs.
    if (svg.attribute("stack")) Stack(svg, file.parent_path() / "parts");
    const Coloring coloring = Exchanged(requested, svg.attribute("colors").value());
    for (const auto& [name, value] : Outline) {
        // Only fills in what the root lacks. Its children inherit these values, so shapes get an
        // outline without asking for it.
        if (!svg.attribute(name)) Set(svg, name, value);
    }
    // Makes up for the scaling of an inserted drawing: an outline of 4 at the scale 0.5 is written
    // as 8 and appears as 4 again.
    const double outline = svg.attribute("stroke-width").as_double(settings_.outline) / scale;
    Set(svg, "stroke-width", fmt::format("{}", outline));
    // The number makes the ids of this drawing differ from those of other drawings, and of the
    // same one inserted twice.
    Expand(svg, {file, coloring, scale, outline, fmt::format("-{}", ++number_)});
    // Comes after Expand, so that each part is read and inserted once and not nine times.
    if (svg.attribute("repeats")) MakeSeamless(svg);
    open_.pop_back();
    return document;
}

// Adds the replacements that a drawing has itself. Those that were requested have priority.
Coloring SvgReader::Exchanged(Coloring coloring, std::string_view exchange) const {
    if (!IsExchange(exchange)) return coloring;
    auto own = palette_.ReadExchange(exchange);
    // Merging leaves entries that exist already: if "wood: slate" was requested, the drawing's own
    // "wood: gold" is ignored.
    coloring.exchanged.merge(own);
    return coloring;
}

// Stacks the parts of a tower: the pivot of each one is placed at the `top` of the previous one. Parts without `top`,
// such as flags, don't move the next one up.
void SvgReader::Stack(pugi::xml_node svg, const fs::path& folder) {
    // The point (x, y) is where the next part stands, starting at (0, 0). The other four values
    // are the bounds of all parts so far.
    double x = 0, y = 0, left = 0, top = 0, right = 0, bottom = 0;
    std::vector<pugi::xml_node> parts;
    for (const std::string_view name : Engine::WordsOf(svg.attribute("stack").value())) {
        const fs::path file = folder / fmt::format("{}.svg", name);
        const pugi::xml_document document = Parse(file);
        const pugi::xml_node part = document.document_element();
        const Size size = SizeOf(part);
        const auto pivot = PointIn(part, "pivot");
        if (!pivot) throw std::runtime_error(file.string() + " has no pivot to stand on");
        // If the first part has the pivot "50 90" and the top "50 20", it is placed at (-50, -90)
        // and the next part stands at (0, -70). With a pivot of "30 60", that one is placed at
        // (-30, -130).
        const double partX = x - pivot->first, partY = y - pivot->second;
        pugi::xml_node use = parts.emplace_back(svg.append_child("use"));
        Set(use, "href", fmt::format("parts/{}.svg", name));
        Set(use, "x", fmt::format("{}", partX));
        Set(use, "y", fmt::format("{}", partY));
        left = std::min(left, partX), right = std::max(right, partX + size.width);
        top = std::min(top, partY), bottom = std::max(bottom, partY + size.height);
        if (const auto next = PointIn(part, "top")) x = partX + next->first, y = partY + next->second;
    }
    // Moves all parts so that the bounds begin at 0 0, the only origin that SizeOf accepts. This
    // has to wait until the last part has been measured.
    for (pugi::xml_node use : parts) {
        Set(use, "x", fmt::format("{}", use.attribute("x").as_double() - left));
        Set(use, "y", fmt::format("{}", use.attribute("y").as_double() - top));
    }
    Set(svg, "viewBox", fmt::format("0 0 {} {}", right - left, bottom - top));
    // The first part has its pivot at (0, 0), which becomes (-left, -top) after the move. The
    // whole stack stands on that point.
    Set(svg, "pivot", fmt::format("{} {}", -left, -top));
    Set(svg, "top", fmt::format("{} {}", x - left, y - top));
}

// Rewrites a node and everything below it. Children come before the steps that replace the node
// itself, so drawings inserted into a shape are already in place when ClipChildren moves them into
// its clipped group.
void SvgReader::Expand(pugi::xml_node node, const Source& source) {
    const bool isLine = IsLine(node);  // must be called before the colour names are replaced
    // Without this, the shape would be filled with an inherited colour, or with black, the default
    // of SVG.
    if (IsShape(node) && node.attribute("stroke") && !node.attribute("fill")) Set(node, "fill", "none");
    for (pugi::xml_attribute attribute : node.attributes()) attribute = ExpandedValue(attribute, source).c_str();
    for (const pugi::xml_node element : Elements(node)) Expand(element, source);

    // Has to come before ClipChildren, which removes the node from the tree.
    if (isLine) OutlineLine(node, source.outline);
    if (IsShape(node) && node.first_child()) ClipChildren(node);
    // A link that starts with '#' points into the same drawing and stays a `use`. A figure without
    // `href` passes, since the value of a missing attribute is an empty string.
    if (node.name() != "use"sv || node.attribute("href").value()[0] == '#') return;
    node.attribute("figure") ? InsertFigure(node, source) : InsertDrawing(node, source);
}

std::string SvgReader::ExpandedValue(const pugi::xml_attribute& attribute, const Source& source) const {
    const std::string_view name = attribute.name();
    std::string value = attribute.value();
    // In the drawing with the number "-3", the id "body" becomes "body-3" and the link "#body"
    // becomes "#body-3".
    if (name == "id" || (name == "href" && value.starts_with('#'))) return value + source.number;
    // Inserts the number before the closing bracket: "url(#body)" becomes "url(#body-3)".
    if (value.starts_with("url(#")) return value.insert(value.size() - 1, source.number);
    return palette_.Colored(value, source.coloring);
}

void SvgReader::OutlineLine(pugi::xml_node line, double outline) {
    pugi::xml_node under = line.parent().insert_copy_before(line, line);
    Set(under, "stroke", palette_.Colored("$ink", {}));
    Set(under, "stroke-width", fmt::format("{}", line.attribute("stroke-width").as_double() + 2 * outline));
}

// Clips the children of a shape to it, and draws its outline over them.
void SvgReader::ClipChildren(pugi::xml_node shape) {
    pugi::xml_node group = shape.parent().insert_child_before("g", shape);
    // These move to the group so that they apply once to the whole. With the opacity on each copy
    // of the shape, fill, children and outline would show through each other.
    for (const char* name : SharedAttributes) {
        if (const auto attribute = shape.attribute(name)) group.append_copy(attribute);
        shape.remove_attribute(name);
    }
    // Uses the same counter as the drawings, so the id can't equal one that ExpandedValue has made
    // from "inside".
    const std::string id = fmt::format("inside-{}", ++number_);
    pugi::xml_node clip = group.append_child("clipPath");
    Set(clip, "id", id);
    AppendWithoutChildren(clip, shape);

    // The group is painted in this order: the fill of the shape, its clipped children, and last
    // its outline, which covers their cut edges.
    Set(AppendWithoutChildren(group, shape), "stroke", "none");
    pugi::xml_node inside = group.append_child("g");
    Set(inside, "clip-path", "url(#" + id + ")");
    // Children don't inherit the outline, but a stroke that they set themselves is still drawn.
    Set(inside, "stroke", "none");
    while (const pugi::xml_node part = shape.first_child()) inside.append_move(part);
    Set(AppendWithoutChildren(group, shape), "fill", "none");
    shape.parent().remove_child(shape);
}

// Inserts another drawing as a part of this one. Its outline keeps its width, however the drawing is scaled.
void SvgReader::InsertDrawing(pugi::xml_node use, const Source& source) {
    const fs::path file = (source.file.parent_path() / use.attribute("href").value()).lexically_normal();
    const double width = SizeOf(Parse(file).document_element()).width;
    // Without a `width`, the scale is 1. A width of 50 for a drawing 100 wide gives 0.5, and
    // inside a drawing that is itself scaled by 0.5, Read gets 0.25.
    const double scale = use.attribute("width").as_double(width) / width;
    Coloring coloring = Exchanged(source.coloring, use.attribute("colors").value());
    if (const auto color = use.attribute("color")) coloring.color = color.value();
    pugi::xml_node group = AppendDrawing(use.parent(), Read(file, coloring, source.scale * scale));
    if (const auto opacity = use.attribute("opacity")) Set(group, "opacity", opacity.value());
    // SVG applies these from right to left: the drawing is scaled, moved to (x, y), and then
    // transformed as the `use` asks.
    Set(group, "transform",
        fmt::format("{} translate({} {}) scale({})", use.attribute("transform").value(), use.attribute("x").as_double(),
                    use.attribute("y").as_double(), scale));
    // The group was appended as the last child. Moving it to the place of the `use` keeps the
    // drawing order.
    use.parent().insert_move_before(group, use);
    use.parent().remove_child(use);
}

// Inserts a figure at one moment of an animation. It stands at the point (x, y).
void SvgReader::InsertFigure(pugi::xml_node use, const Source& source) {
    const Moment moment{use.attribute("animation").as_string("idle"), use.attribute("time").as_double()};
    const StillFigure figure(use.attribute("figure").value(), moment, settings_);
    // Changes to the figure's files have to rebuild the output too.
    AddFiles(figure.Files());
    const double size = use.attribute("size").as_double(1);
    const bool isTurned = use.attribute("turned").as_bool();
    pugi::xml_node group = figure.AppendTo(use.parent(), source.scale * size);
    Set(group, "transform",
        fmt::format("translate({} {}) scale({} {})", use.attribute("x").as_double(), use.attribute("y").as_double(),
                    isTurned ? -size : size, size));
    use.parent().insert_move_before(group, use);
    use.parent().remove_child(use);
}

pugi::xml_node AppendDrawing(pugi::xml_node parent, const pugi::xml_document& drawing) {
    const pugi::xml_node svg = drawing.document_element();
    pugi::xml_node group = parent.append_child("g");
    for (const pugi::xml_attribute attribute : svg.attributes()) {
        // The other attributes, such as the outline, go to the group, so that the parts inherit
        // them as they did from their root.
        if (std::ranges::count(RootAttributes, std::string_view(attribute.name())) == 0) group.append_copy(attribute);
    }
    for (const pugi::xml_node part : svg.children()) group.append_copy(part);
    return group;
}

// A missing or empty attribute gives nothing, so callers can treat the point as optional. Anything
// else that isn't two numbers throws: "50 90" is a point, "50" is an error.
std::optional<std::pair<double, double>> PointIn(pugi::xml_node svg, const char* attribute) {
    const std::string text = svg.attribute(attribute).value();
    if (text.empty()) return std::nullopt;
    const auto words = Engine::WordsOf(text);
    const auto x = words.size() == 2 ? Engine::ParseNumber<double>(words[0]) : std::nullopt;
    const auto y = words.size() == 2 ? Engine::ParseNumber<double>(words[1]) : std::nullopt;
    if (!x || !y) throw std::runtime_error(fmt::format("the {} has to be \"X Y\"", attribute));
    return std::pair(*x, *y);
}

Size SizeOf(pugi::xml_node svg) {
    Size size{};
    // The zeros in the format have to match, so "10 0 100 50" is refused. Other code can rely on
    // coordinates that start at 0.
    if (std::sscanf(svg.attribute("viewBox").value(), "0 0 %lf %lf", &size.width, &size.height) != 2) {
        throw std::runtime_error("the viewBox has to be \"0 0 WIDTH HEIGHT\"");
    }
    return size;
}

}  // namespace Art
