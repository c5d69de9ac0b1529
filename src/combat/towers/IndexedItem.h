#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

#include "data/rowformat/RowReader.h"
#include "framework/Logging.h"

namespace Qarn {

// Reads an index and returns the item with that index. The list grows if it is too short. Logs an error and returns
// null if the index isn't below the limit.
template <class Item>
Item* ReadIndexedItem(RowReader& row, std::vector<Item>& items, std::int32_t limit, std::string_view itemName) {
    const std::int32_t index = row.Int();
    if (index < 0 || index >= limit) {
        Brimwick::Logging::LogErrorFormat("Incorrect {0} index {1}", itemName, index);
        return nullptr;
    }
    if (const auto count = static_cast<std::size_t>(index) + 1; items.size() < count) items.resize(count);
    return &items[static_cast<std::size_t>(index)];
}

}  // namespace Qarn
