#pragma once

#include <fmt/format.h>

#include <span>
#include <stdexcept>

#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

// Access to parts of arrays.
class ArrayExtensions {
public:
    // Returns a part of a row's tokens, for another parser. Throws if the row is too short.
    static RowParams SubArray(RowParams row, int startIndex, int length) {
        if (startIndex < 0 || length < 0 || startIndex > row.Count() - length) {
            throw std::out_of_range(
                fmt::format("a row of {} tokens has no {} from {} on", row.Count(), length, startIndex));
        }
        return RowParams(std::span(row.begin() + startIndex, length));
    }
};

}  // namespace Qarn
