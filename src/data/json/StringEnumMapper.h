#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>

#include "engine/base/Enum.h"
#include "engine/base/TypeName.h"

namespace Qarn {

// A text that should have been the name of an enumeration's member.
struct UnknownNameError : std::invalid_argument {
    using std::invalid_argument::invalid_argument;
};

// While one lives, this thread reads JSON that may have unknown names: a save may come from a newer version of the
// game. A field with one keeps its value, and a list, set or dictionary leaves the item out.
class SkipUnknownNames {
public:
    SkipUnknownNames() = default;
    SkipUnknownNames(const SkipUnknownNames&) = delete;
    ~SkipUnknownNames() { isOn_ = before_; }

    static bool IsOn() { return isOn_; }

private:
    static inline thread_local bool isOn_ = false;
    bool before_ = std::exchange(isOn_, true);
};

// In files, in saves, on the server and in stored settings, an enumeration's value is the name of its member.
class StringEnumMapper {
public:
    // Throws std::invalid_argument for a value that no member has.
    template <Engine::NamedEnum E>
    static std::string_view GetEnumString(E value) {
        const std::string_view name = Engine::Enum::Name(value);
        if (name.empty())
            throw std::invalid_argument(Engine::Enum::Describe(value) + " is no " + Engine::TypeName(typeid(E)));
        return name;
    }

    // None, and a word in the debug log, for a text that isn't exactly a member's name.
    template <Engine::NamedEnum E>
    static std::optional<E> TryParseEnumString(std::string_view text) {
        const auto value = Engine::Enum::Parse<E>(text);
        if (!value) ReportUnknown(typeid(E), text);
        return value;
    }

    // Throws an UnknownNameError in place of none.
    template <Engine::NamedEnum E>
    static E ParseEnumString(std::string_view text) {
        if (const auto value = TryParseEnumString<E>(text)) return *value;
        throw UnknownNameError('"' + std::string(text) + "\" is no " + Engine::TypeName(typeid(E)));
    }

private:
    static void ReportUnknown(const std::type_info& type, std::string_view text);
};

}  // namespace Qarn
