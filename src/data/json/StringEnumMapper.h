#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/base/Enum.h"
#include "engine/base/TypeName.h"

namespace Qarn {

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

    // Throws std::invalid_argument in place of none.
    template <Engine::NamedEnum E>
    static E ParseEnumString(std::string_view text) {
        if (const auto value = TryParseEnumString<E>(text)) return *value;
        throw std::invalid_argument('"' + std::string(text) + "\" is no " + Engine::TypeName(typeid(E)));
    }

private:
    static void ReportUnknown(const std::type_info& type, std::string_view text);
};

}  // namespace Qarn
