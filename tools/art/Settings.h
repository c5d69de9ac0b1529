#pragma once

#include <filesystem>
#include <pugixml.hpp>

namespace Art {

// Returns the folder of a drawing's sheet: "art/ui" for "art/ui/icons/gold.svg".
inline std::filesystem::path SheetOf(const std::filesystem::path& drawing) {
    std::filesystem::path folder = std::filesystem::absolute(drawing).lexically_normal().parent_path();
    while (folder.has_relative_path() && !exists(folder.parent_path() / "palette")) folder = folder.parent_path();
    return folder;
}

// The settings of a sheet: <sheet pixelsPerUnit="2" outline="3"/> in its sheet.xml, which is optional.
struct Settings {
    std::filesystem::path file, palette;
    double pixelsPerUnit = 1;
    double outline = 4;
    double large = 0;  // the scale of a second sheet for drawings that are also shown enlarged; 0: there is none

    explicit Settings(const std::filesystem::path& folder)
        : file(folder / "sheet.xml"), palette(folder.parent_path() / "palette") {
        pugi::xml_document document;
        document.load_file(file.c_str());
        const pugi::xml_node sheet = document.child("sheet");
        pixelsPerUnit = sheet.attribute("pixelsPerUnit").as_double(pixelsPerUnit);
        outline = sheet.attribute("outline").as_double(outline);
        large = sheet.attribute("large").as_double(large);
    }
};

}  // namespace Art
