#pragma once

#include <filesystem>
#include <optional>
#include <pugixml.hpp>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "art/Palette.h"
#include "art/Settings.h"

namespace Art {

// Reads drawings, and expands the short forms that art/README.md describes to standard SVG.
class SvgReader {
public:
    explicit SvgReader(const Settings& sheet);

    // Returns the colour variants of a file, each of which becomes a drawing. It is one empty name if there are none.
    std::vector<std::string> Variants(const std::filesystem::path& file);
    // Reads a drawing that will be scaled by `scale`. This doesn't change the width of its outline.
    pugi::xml_document Read(const std::filesystem::path& file, const Coloring& requested, double scale = 1);

    const Palette& Colors() const { return palette_; }
    const Settings& SheetSettings() const { return settings_; }
    // All files that have been read, including those of the palette and the settings.
    const std::set<std::filesystem::path>& Files() const { return files_; }
    void AddFiles(const std::set<std::filesystem::path>& files) { files_.insert(files.begin(), files.end()); }

private:
    struct Source {
        std::filesystem::path file;
        const Coloring& coloring;
        double scale, outline;
        std::string number;  // suffix that makes ids unique if a drawing contains others
    };

    pugi::xml_document Parse(const std::filesystem::path& file);
    void Stack(pugi::xml_node svg, const std::filesystem::path& folder);
    Coloring Exchanged(Coloring coloring, std::string_view exchange) const;
    void Expand(pugi::xml_node node, const Source& source);
    std::string ExpandedValue(const pugi::xml_attribute& attribute, const Source& source) const;
    void OutlineLine(pugi::xml_node line, double outline);
    void ClipChildren(pugi::xml_node shape);
    void InsertDrawing(pugi::xml_node use, const Source& source);
    void InsertFigure(pugi::xml_node use, const Source& source);

    Palette palette_;
    Settings settings_;
    std::set<std::filesystem::path> files_;
    std::vector<std::filesystem::path> open_;  // files that are being read; each is part of the one before
    static inline int number_ = 0;             // makes ids unique, also when drawings of several readers are combined
};

struct NamedSvg {
    std::string name;
    std::filesystem::path file;  // for messages about errors
    pugi::xml_document svg;
};

// Appends a drawing to another one, as a group that can be moved and scaled.
pugi::xml_node AppendDrawing(pugi::xml_node parent, const pugi::xml_document& drawing);

struct Size {
    double width, height;
};
// Returns the size from the viewBox.
Size SizeOf(pugi::xml_node svg);
// Reads a point such as "32 6" from an attribute. Returns none if it is missing.
std::optional<std::pair<double, double>> PointIn(pugi::xml_node svg, const char* attribute);

}  // namespace Art
