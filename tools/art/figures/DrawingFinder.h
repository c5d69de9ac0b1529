#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "art/SvgReader.h"
#include "art/figures/FigureFiles.h"

namespace Art {

// Finds a figure's drawings by their names: in its own folder first, then in those of the figures that it extends, and
// last in the wardrobe, which all share.
class DrawingFinder {
public:
    DrawingFinder(const FigureFiles& figure, SvgReader& reader);

    struct Found {
        std::filesystem::path file;
        std::string color;  // "teal" if "cape_teal" is one of the colours of cape.svg
    };
    std::optional<Found> Find(std::string_view name) const;
    Names AllNames() const;

private:
    void Add(const std::filesystem::path& file);

    SvgReader& reader_;
    std::map<std::string, std::filesystem::path, std::less<>> files_;
};

}  // namespace Art
