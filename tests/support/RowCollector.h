#pragma once

#include <string>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Text.h"

namespace Qarn {

// A row parser that keeps each row as a text: "wave|10|0".
struct RowCollector final : IZothgridRowParser {
    void Parse(RowParams row) override { rows.push_back(Engine::Join(row, "|")); }
    std::vector<std::string> rows;
};

}  // namespace Qarn
