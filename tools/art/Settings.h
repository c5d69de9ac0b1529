#pragma once

#include <filesystem>
#include <pugixml.hpp>

namespace Art {

// What holds for all drawings of a sheet: <sheet pixelsPerUnit="2" outline="3"/> in its sheet.xml, which may be
// missing.
struct Settings {
    std::filesystem::path file;
    double pixelsPerUnit = 1;
    double outline = 4;

    explicit Settings(const std::filesystem::path& folder) : file(folder / "sheet.xml") {
        pugi::xml_document document;
        document.load_file(file.c_str());
        const pugi::xml_node sheet = document.child("sheet");
        pixelsPerUnit = sheet.attribute("pixelsPerUnit").as_double(pixelsPerUnit);
        outline = sheet.attribute("outline").as_double(outline);
    }
};

}  // namespace Art
