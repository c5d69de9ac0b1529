#pragma once

#include <filesystem>
#include <memory>
#include <set>
#include <string>
#include <string_view>

#include "art/SvgReader.h"
#include "art/figures/StillFigure.h"

namespace Art {

// Something on the battlefield: a figure, or a drawing. A tower is a drawing with its crew, which is a figure. The
// origin is the point at which the item stands.
class Item {
public:
    // The name is that of a project, such as "unit/ranger".
    static Item OfFigure(std::string_view name, const Moment& moment, const Settings& settings);
    // The crew of the tower "archer_2" is the figure "towers/archer".
    static Item OfDrawing(const std::filesystem::path& file, const std::string& color, const Moment& crewMoment,
                          SvgReader& reader);

    // Returns whether it stands on the ground. A drawing without a pivot doesn't.
    bool Stands() const { return stands_; }
    const Area& Bounds() const { return bounds_; }
    // Appends a group that will be scaled by `scale`. This doesn't change the width of outlines.
    pugi::xml_node AppendTo(pugi::xml_node parent, double scale = 1) const;
    // The files of the figure, if there is one.
    std::set<std::filesystem::path> Files() const;

private:
    std::filesystem::path drawing_;
    std::string color_;
    SvgReader* reader_ = nullptr;
    Point drawingPosition_;  // of the upper left corner

    std::shared_ptr<const StillFigure> figure_;
    Point figurePosition_;

    bool stands_ = true;
    Area bounds_;
};

}  // namespace Art
