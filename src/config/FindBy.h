#pragma once

#include <algorithm>

namespace Qarn::GameConfigs {

// Returns the first item whose member has this value, or null if there is none.
const auto* FindBy(const auto& items, const auto& value, auto member) {
    const auto found = std::ranges::find(items, value, member);
    return found == items.end() ? nullptr : &*found;
}

}  // namespace Qarn::GameConfigs
