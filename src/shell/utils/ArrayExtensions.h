#pragma once

#include <fmt/format.h>

#include <span>
#include <stdexcept>

#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

class ArrayExtensions {
public:
    // The part of a row that another parser reads. Throws if the row isn't that long.
    static RowParams SubArray(RowParams row, int startIndex, int length) {
        if (startIndex < 0 || length < 0 || startIndex > row.Count() - length) {
            throw std::out_of_range(
                fmt::format("a row of {} tokens has no {} from {} on", row.Count(), length, startIndex));
        }
        return RowParams(std::span(row.begin() + startIndex, length));
    }
};

}  // namespace Qarn
