#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Declares an enumeration whose members can be looked up by name:
//
//   ENGINE_ENUM(CardGroup, std::int32_t, TOWER, SPELL = 5, UNIT)
//
// A member's value is a decimal number or an earlier member; anything else throws at the first look-up.
#define ENGINE_ENUM(Name, Type, ...)        \
    enum class Name : Type { __VA_ARGS__ }; \
    constexpr const char* MembersOf(Name) { return #__VA_ARGS__; }

// The same for an enumeration inside a class.
#define ENGINE_NESTED_ENUM(Name, Type, ...) \
    enum class Name : Type { __VA_ARGS__ }; \
    friend constexpr const char* MembersOf(Name) { return #__VA_ARGS__; }

namespace Engine {

// Names and values of an enumeration's members, found by binary search. Indices count in the order of declaration.
class EnumIndex {
public:
    explicit EnumIndex(std::string_view members);

    const std::vector<std::string_view>& Names() const { return names_; }
    const std::vector<std::int64_t>& Values() const { return values_; }

    std::optional<std::size_t> IndexOfName(std::string_view name) const;
    std::optional<std::size_t> IndexOfNameIgnoringCase(std::string_view name) const;
    // The first one, if several members have this value.
    std::optional<std::size_t> IndexOfValue(std::int64_t value) const;

private:
    std::vector<std::string_view> names_;
    std::vector<std::int64_t> values_;
    std::vector<std::size_t> byName_, byValue_;  // indices, sorted by name and by value
};

template <class E>
concept NamedEnum = requires(E value) { MembersOf(value); };

namespace Enum {

// The members of an enumeration, which are parsed on first use.
template <NamedEnum E>
struct Table {
    Table() {
        for (std::int64_t value : index.Values()) members.push_back(static_cast<E>(value));
    }
    EnumIndex index{MembersOf(E{})};
    std::vector<E> members;
};

template <NamedEnum E>
const Table<E>& TableOf() {
    static const Table<E> table;
    return table;
}

// Empty for a value that no member has.
template <NamedEnum E>
std::string_view Name(E value) {
    const EnumIndex& index = TableOf<E>().index;
    const auto found = index.IndexOfValue(static_cast<std::int64_t>(value));
    return found ? index.Names()[*found] : std::string_view();
}

template <NamedEnum E>
bool Has(E value) {
    return !Name(value).empty();
}

// For messages: the name, or the number if no member has the value.
template <NamedEnum E>
std::string Describe(E value) {
    return Has(value) ? std::string(Name(value)) : std::to_string(static_cast<std::int64_t>(value));
}

template <NamedEnum E>
std::optional<E> Parse(std::string_view name) {
    const Table<E>& table = TableOf<E>();
    const auto found = table.index.IndexOfName(name);
    return found ? std::optional(table.members[*found]) : std::nullopt;
}

template <NamedEnum E>
std::optional<E> ParseIgnoringCase(std::string_view name) {
    const Table<E>& table = TableOf<E>();
    const auto found = table.index.IndexOfNameIgnoringCase(name);
    return found ? std::optional(table.members[*found]) : std::nullopt;
}

// None if no member has this value.
template <NamedEnum E>
std::optional<E> FromValue(std::int64_t value) {
    const Table<E>& table = TableOf<E>();
    const auto found = table.index.IndexOfValue(value);
    return found ? std::optional(table.members[*found]) : std::nullopt;
}

// All members, or their names, in the order of declaration.
template <NamedEnum E>
std::span<const E> Values() {
    return TableOf<E>().members;
}
template <NamedEnum E>
std::span<const std::string_view> Names() {
    return TableOf<E>().index.Names();
}

}  // namespace Enum
}  // namespace Engine
