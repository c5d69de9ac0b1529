#include "ItemDrawings.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>

#include "art/Item.h"

std::filesystem::path FindDrawing(const std::string& sprite, const std::vector<std::string>& sheets) {
    for (const std::string& sheet : sheets) {
        const auto drawing = ("art" / std::filesystem::path(sheet) / sprite).replace_extension("svg");
        if (std::filesystem::exists(drawing)) return drawing;
    }
    return {};
}

void DrawItems(pugi::xml_node page, const Qarn::LevelItemsData& items, const std::vector<std::string>& sheets,
               float height) {
    std::vector<const Qarn::LevelItemHierarchical*> sorted;
    for (const Qarn::LevelItemHierarchical& item : items.hierarchicalItems) sorted.push_back(&item);
    std::ranges::stable_sort(sorted, [](const auto* a, const auto* b) {
        return a->depth != b->depth ? a->depth < b->depth : a->position.y > b->position.y;
    });
    for (const Qarn::LevelItemHierarchical* item : sorted) {
        const std::filesystem::path drawing = FindDrawing(item->fileName, sheets);
        if (drawing.empty()) continue;
        Art::SvgReader reader{Art::Settings(Art::SheetOf(drawing))};
        Art::Item::OfDrawing(drawing, "", {}, reader).AppendTo(page).append_attribute("transform") =
            fmt::format("translate({} {}) rotate({})", item->position.x, height - item->position.y, -item->rotation)
                .c_str();
    }
}
