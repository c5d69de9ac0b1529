#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "art/Drawing.h"

namespace Art {

// The drawings of a project, from which its figures are put together.
class DrawingList {
public:
    DrawingList() = default;
    DrawingList(std::vector<Drawing> drawings, double pixelsPerUnit)
        : drawings_(std::move(drawings)), pixelsPerUnit_(pixelsPerUnit) {}
    const std::vector<Drawing>& All() const { return drawings_; }

    double PixelsPerUnit() const { return pixelsPerUnit_; }

    std::optional<int> Find(std::string_view name) const;
    int Require(std::string_view name) const;
    // The same drawing in the shade, for what is on the far side of a figure. It is added when it is first asked for.
    int Shaded(int drawing);
    bool HasShaded(int drawing) const { return Find(ShadedName(drawing)).has_value(); }

private:
    std::string ShadedName(int drawing) const { return drawings_[drawing].name + "_shaded"; }

    std::vector<Drawing> drawings_;
    double pixelsPerUnit_ = 1;
};

}  // namespace Art
