/*
 * Finds the SVG drawings behind sprites and places them on a page. DrawItems sorts the items from
 * back to front and asks FindSource for each drawing, which searches the sheets' folders with
 * FindFile.
 */
#include "ItemDrawings.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>

#include "art/Item.h"

namespace {

namespace fs = std::filesystem;

// The path is empty if the folder is missing or has no match; files directly in a folder "parts"
// don't count.
fs::path FindFile(const fs::path& folder, const std::string& name) {
    if (!fs::is_directory(folder)) return {};
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        const fs::path& file = entry.path();
        if (file.filename() == name && file.parent_path().filename() != "parts") return file;
    }
    return {};
}

}  // namespace

SpriteSource FindSource(const std::string& sprite, const std::vector<std::string>& sheets) {
    const std::string name = sprite.substr(0, sprite.rfind('.'));
    for (const std::string& sheet : sheets) {
        const fs::path folder = "art" / fs::path(sheet);
        if (const auto drawing = FindFile(folder, name + ".svg"); !drawing.empty()) return {drawing, ""};
        // The full name goes first: "flag_red.png" means flag_red.svg if that exists, and
        // otherwise flag.svg in "red". Both are tried in one sheet before the next.
        const std::size_t color = name.rfind('_');
        if (color == name.npos) continue;
        const auto drawing = FindFile(folder, name.substr(0, color) + ".svg");
        if (!drawing.empty()) return {drawing, name.substr(color + 1)};
    }
    return {};
}

void DrawItems(pugi::xml_node page, const Qarn::LevelItemsData& items, const std::vector<std::string>& sheets,
               float height) {
    std::vector<const Qarn::LevelItemHierarchical*> sorted;
    for (const Qarn::LevelItemHierarchical& item : items.hierarchicalItems) sorted.push_back(&item);
    // Later items cover earlier ones, so at equal depth those higher up come first.
    std::ranges::stable_sort(sorted, [](const auto* a, const auto* b) {
        return a->depth != b->depth ? a->depth < b->depth : a->position.y > b->position.y;
    });
    for (const Qarn::LevelItemHierarchical* item : sorted) {
        const auto [drawing, color] = FindSource(item->fileName, sheets);
        if (drawing.empty()) continue;
        Art::SvgReader reader{Art::Settings(Art::SheetOf(drawing))};
        // The page's y axis is flipped, hence also the rotation: at height 768, y = 100 becomes
        // 668.
        Art::Item::OfDrawing(drawing, color, {}, reader).AppendTo(page).append_attribute("transform") =
            fmt::format("translate({} {}) rotate({})", item->position.x, height - item->position.y, -item->rotation)
                .c_str();
    }
}
