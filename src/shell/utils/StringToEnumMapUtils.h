/*
 * Looks up keywords in maps from text to value, and logs an error and returns a fallback when that
 * fails. GetMemberForString builds the map from the enumeration's own names and passes it to
 * GetValueForString, which also accepts a map made by the caller.
 */
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"
#include "engine/base/TypeName.h"
#include "framework/Logging.h"

namespace Qarn {

// Converts keywords of data files to enumeration values.
class StringToEnumMapUtils {
public:
    // Callers that don't pass their own fallback must check for this value before they use the
    // result as a member.
    static constexpr int DEFAULT_NOT_FOUND_VALUE = -1;

    // For data files that write an enumeration's members in lower case: "melee" for MELEE.
    template <Engine::NamedEnum E>
    static Engine::OrderedMap<std::string, E> MembersInLowerCase() {
        Engine::OrderedMap<std::string, E> members;
        // The names must still differ in lower case, because they become the keys.
        for (const E member : Engine::Enum::Values<E>())
            members.Add(Engine::ToLower(Engine::Enum::Name(member)), member);
        return members;
    }

    // The same for a single keyword.
    template <Engine::NamedEnum E>
    static E GetMemberForString(std::optional<std::string_view> text,
                                E notFoundValue = static_cast<E>(DEFAULT_NOT_FOUND_VALUE)) {
        // Built once for each enumeration, at the first call, and then shared by later calls.
        static const auto members = MembersInLowerCase<E>();
        return GetValueForString(text, members, notFoundValue);
    }

    template <class T>
    static T GetValueForString(std::optional<std::string_view> text, const Engine::OrderedMap<std::string, T>& map,
                               T notFoundValue = static_cast<T>(DEFAULT_NOT_FOUND_VALUE)) {
        if (!text) {
            Brimwick::Logging::LogErrorFormat("Trying to get {0} enum value for null string",
                                              Engine::TypeName(typeid(T)));
            return notFoundValue;
        }
        // The text is compared as it is, not converted: "melee" finds MELEE in a map from
        // MembersInLowerCase, but "Melee" doesn't.
        if (const T* value = map.Find(*text)) return *value;
        Brimwick::Logging::LogErrorFormat("Failed to get {0} enum value for string \"{1}\"",
                                          Engine::TypeName(typeid(T)), *text);
        return notFoundValue;
    }
};

}  // namespace Qarn
