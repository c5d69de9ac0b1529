#pragma once

#include <filesystem>
#include <pugixml.hpp>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "art/Palette.h"
#include "art/Settings.h"

namespace Art {

// Reads drawings and writes out the short forms that art/README.md describes, so that any SVG renderer can draw them.
class SvgReader {
public:
    explicit SvgReader(const Settings& sheet);

    // The colours that a file is drawn in, each for a drawing of its own; one empty name if it has only its own.
    std::vector<std::string> Variants(const std::filesystem::path& file);
    // However large it is to be shown, its outline keeps its weight.
    pugi::xml_document Read(const std::filesystem::path& file, const Coloring& coloring, double scale = 1);

    const Palette& Colors() const { return palette_; }
    // All files that the drawings were made of, those of the palette and the settings, too.
    const std::set<std::filesystem::path>& Files() const { return files_; }

private:
    struct Source {
        std::filesystem::path file;
        const Coloring& coloring;
        double scale, outline;
        std::string number;  // makes its ids differ from those of other files in the same drawing
    };

    pugi::xml_document Parse(const std::filesystem::path& file);
    void WriteOut(pugi::xml_node node, const Source& source);
    std::string WrittenOut(const pugi::xml_attribute& attribute, const Source& source) const;
    void OutlineLine(pugi::xml_node line, double outline);
    void PaintInside(pugi::xml_node shape);
    void PutDrawing(pugi::xml_node use, const Source& source);

    Palette palette_;
    double outline_;
    std::set<std::filesystem::path> files_;
    std::vector<std::filesystem::path> open_;  // each is part of the one before
    int number_ = 0;
};

// Puts what was read into another drawing, as a group that can be moved and scaled.
pugi::xml_node AppendDrawing(pugi::xml_node parent, const pugi::xml_document& drawing);

struct Size {
    double width, height;
};
// What the viewBox says.
Size SizeOf(pugi::xml_node svg);

}  // namespace Art
