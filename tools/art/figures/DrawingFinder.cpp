/*
 * Collects the SVG files once in a map by name, in which a lookup tries the whole name first and
 * then the part before its last underscore, with the rest as a colour.
 */
#include "art/figures/DrawingFinder.h"

#include <algorithm>

#include "art/Settings.h"
#include "art/Sheet.h"

namespace Art {

namespace fs = std::filesystem;

DrawingFinder::DrawingFinder(const FigureFiles& figure, SvgReader& reader) : reader_(reader) {
    const std::vector<fs::path> figures = figure.Paths();
    for (auto file = figures.rbegin(); file != figures.rend(); ++file) {
        for (const auto& entry : fs::directory_iterator(file->parent_path())) Add(entry.path());
    }
    const fs::path wardrobe = SheetOf(figures.back()) / "wardrobe";
    if (!fs::exists(wardrobe)) return;
    for (const fs::path& file : DrawingsIn(wardrobe)) Add(file);
}

void DrawingFinder::Add(const fs::path& file) {
    // emplace keeps the first file of a name, so folders that are added earlier win.
    if (file.extension() == ".svg") files_.emplace(file.stem(), file);
}

std::optional<DrawingFinder::Found> DrawingFinder::Find(std::string_view name) const {
    const auto found = files_.find(name);
    // A file with colours isn't found by its bare name: if cape.svg has colours, it takes
    // "cape_teal".
    if (found != files_.end() && reader_.Variants(found->second).front().empty()) return Found{found->second, ""};

    const std::size_t end = name.rfind('_');
    if (end == std::string_view::npos) return std::nullopt;
    const auto colored = files_.find(name.substr(0, end));
    if (colored == files_.end()) return std::nullopt;
    const std::string color(name.substr(end + 1));
    const std::vector<std::string> colors = reader_.Variants(colored->second);
    if (std::ranges::count(colors, color) == 0) return std::nullopt;
    return Found{colored->second, color};
}

Names DrawingFinder::AllNames() const {
    Names names;
    // The names point into the map, so they are valid as long as the finder.
    for (const auto& [name, file] : files_) names.push_back(name);
    return names;
}

}  // namespace Art
