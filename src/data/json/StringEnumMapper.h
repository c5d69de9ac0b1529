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

// Thrown for a text that isn't the name of an enumeration's member.
struct UnknownNameError : std::invalid_argument {
    using std::invalid_argument::invalid_argument;
};

// Lets the current thread load JSON with unknown enumeration names, as long as an object of this class exists. A save
// from a newer version of the game may have some. Fields with an unknown name keep their value; lists, sets and
// dictionaries skip the item.
class SkipUnknownNames {
public:
    SkipUnknownNames() = default;
    SkipUnknownNames(const SkipUnknownNames&) = delete;
    ~SkipUnknownNames() { isOn_ = previous_; }

    static bool IsOn() { return isOn_; }

private:
    static inline thread_local bool isOn_ = false;
    bool previous_ = std::exchange(isOn_, true);
};

// Converts enumeration values to the names of their members and back, as files, saves, the server and stored settings
// have them.
class StringEnumMapper {
public:
    // Throws std::invalid_argument if no member has the value.
    template <Engine::NamedEnum E>
    static std::string_view GetEnumString(E value) {
        const std::string_view name = Engine::Enum::Name(value);
        if (name.empty())
            throw std::invalid_argument(Engine::Enum::Describe(value) + " is no " + Engine::TypeName(typeid(E)));
        return name;
    }

    // Returns no value and logs an error if the text isn't exactly a member's name.
    template <Engine::NamedEnum E>
    static std::optional<E> TryParseEnumString(std::string_view text) {
        const auto value = Engine::Enum::Parse<E>(text);
        if (!value) ReportUnknown(typeid(E), text);
        return value;
    }

    // Throws an UnknownNameError if the text isn't exactly a member's name.
    template <Engine::NamedEnum E>
    static E ParseEnumString(std::string_view text) {
        if (const auto value = TryParseEnumString<E>(text)) return *value;
        throw UnknownNameError('"' + std::string(text) + "\" is no " + Engine::TypeName(typeid(E)));
    }

private:
    static void ReportUnknown(const std::type_info& type, std::string_view text);
};

}  // namespace Qarn
