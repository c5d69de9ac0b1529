#pragma once

#include <algorithm>
#include <cstddef>
#include <string_view>

#include "engine/base/Enum.h"

namespace Engine::Enum {

// Whether a table has one row for each member of an enumeration, in the order of declaration, so that a member's value
// is the index of its row. Without its row, a new member doesn't compile:
//
//   constexpr CardGroupRow ROWS[] = {{CardGroup::TOWER, "tower"}, {CardGroup::SPELL, "spell"}};
//   static_assert(Engine::Enum::HasRowForEach(ROWS, &CardGroupRow::group));
template <class Row, std::size_t Size, NamedEnum E>
constexpr bool HasRowForEach(const Row (&rows)[Size], E Row::* member) {
    for (std::size_t i = 0; i < Size; ++i) {
        if (static_cast<std::size_t>(rows[i].*member) != i) return false;
    }
    return std::ranges::count(std::string_view(MembersOf(E{})), ',') + std::size_t{1} == Size;
}

}  // namespace Engine::Enum
