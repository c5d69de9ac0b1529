#pragma once

#include <optional>
#include <string_view>

#include "engine/base/Enum.h"
#include "engine/base/Text.h"

namespace Qarn {

// Returns the value of an enumeration that a word of the command line names, in lower case.
template <class E>
std::optional<E> Find(std::string_view word) {
    for (const E value : Engine::Enum::Values<E>()) {
        if (Engine::ToLower(Engine::Enum::Name(value)) == word) return value;
    }
    return {};
}

}  // namespace Qarn
