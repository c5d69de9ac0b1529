#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "data/json/Json.h"
#include "data/json/StringEnumMapper.h"
#include "engine/base/Color.h"
#include "engine/base/DateTime.h"
#include "engine/base/Numbers.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/TimeSpan.h"
#include "engine/base/Vectors.h"
#include "framework/Serializable.h"

// Functions that convert values and collections to JSON and back. Configuration files, saves and the server rely on
// these formats.
//
// A missing value gives an empty collection, or the default that a function names. A value that can't be converted
// throws a JsonError, which names the keys that lead to it.
namespace Qarn::JSONObjectUtils {

inline constexpr const char* X_FIELD_KEY = "x";
inline constexpr const char* Y_FIELD_KEY = "y";
inline constexpr Engine::Color DEFAULT_COLOR{};

namespace Detail {

// Whether T is an instance of a class template, such as std::vector.
template <template <class...> class Outer, class T>
constexpr bool Is = false;
template <template <class...> class Outer, class... Inner>
constexpr bool Is<Outer, Outer<Inner...>> = true;

template <class T>
constexpr bool IsPointer = Is<std::unique_ptr, T> || Is<std::shared_ptr, T>;

}  // namespace Detail

// Default for `makeEmpty`, a function that creates an empty record for records without a default constructor.
struct DefaultConstructor {
    void operator()() const {}
};

// These convert a value of any type that a record's field can have: numbers, texts, enumerations, the types below,
// records with Load and Save, Json itself, and optionals, lists, sets and dictionaries of these. Objects behind a
// std::unique_ptr or std::shared_ptr are created by CreateFromJson of their class; lists skip those for which it
// returns null. After an error a record keeps the fields that were read before it.
template <class T, class MakeEmpty = DefaultConstructor>
void LoadValue(const Json& json, T& value, const MakeEmpty& makeEmpty = {});
template <class T>
Json SaveValue(const T& value);

// Loads a member of an object. Returns false and doesn't change the value if the member is missing or null.
template <class T, class MakeEmpty = DefaultConstructor>
bool GetField(const Json& object, T& value, std::string_view key, const MakeEmpty& makeEmpty = {});

// Dates are texts in ISO 8601 format. One without a time zone is local time. The result is in UTC.
Engine::DateTime LoadDateTime(const Json& json);
Json SaveDateTime(Engine::DateTime date);

// Time spans are numbers of milliseconds.
Engine::TimeSpan LoadTimeSpan(const Json& json);
Json SaveTimeSpan(Engine::TimeSpan span);

// Colours are texts: "#RRGGBBAA". A text that can't be parsed gives white.
Engine::Color LoadColor(const Json& json);
Json SaveColor(const Engine::Color& color);

// Vectors are objects: {"x": 0.5, "y": 2}.
Engine::Vec2 LoadVector2(const Json& json);
Json SaveVector2(const Engine::Vec2& vector);

// Calls `read`, and adds the key or index to the message of an error.
template <class KeyOrIndex, class Read>
void ReadAt(const KeyOrIndex& keyOrIndex, Read&& read) {
    try {
        read();
    } catch (const std::exception& error) {
        const bool isUnknownName = dynamic_cast<const UnknownNameError*>(&error);
        if (!isUnknownName || !SkipUnknownNames::IsOn())
            throw JsonError(fmt::format("{}: {}", keyOrIndex, error.what()));
    }
}

// Enumeration values are texts: the names of their members.
template <Engine::NamedEnum E>
E LoadEnumField(std::string_view text) {
    return StringEnumMapper::ParseEnumString<E>(text);
}
template <Engine::NamedEnum E>
E LoadEnumField(const Json& json, E fallback) {
    return json.Exists() ? LoadEnumField<E>(json.AsText()) : fallback;
}
template <Engine::NamedEnum E>
E LoadEnum(const Json& object, std::string_view key, E fallback) {
    if (!object.Exists()) throw JsonError("nothing in place of an object");
    return LoadEnumField(object[key], fallback);
}
// Also returns the fallback for an unknown name.
template <Engine::NamedEnum E>
E LoadEnumFieldOr(const Json& json, E fallback) {
    if (json.GetKind() != Json::Kind::Text) return fallback;
    return StringEnumMapper::TryParseEnumString<E>(json.AsText()).value_or(fallback);
}
// Parses a name in any letter case or a member's number. Returns the fallback for anything else.
template <Engine::NamedEnum E>
E ParseEnumIgnoringCase(std::string_view text, E fallback) {
    const auto number = Engine::ParseNumber<std::int32_t>(text);
    const auto member = number ? Engine::Enum::FromValue<E>(*number) : Engine::Enum::ParseIgnoringCase<E>(text);
    return member.value_or(fallback);
}
template <Engine::NamedEnum E>
std::string SaveEnumField(E value) {
    return std::string(StringEnumMapper::GetEnumString(value));
}
template <Engine::NamedEnum E>
Json SaveEnumFieldToJSONObject(E value) {
    return SaveEnumField(value);
}
template <Engine::NamedEnum E>
void SaveEnum(Json& object, std::string_view key, E value) {
    object.Add(key, SaveEnumField(value));
}

// The server's records have the member's number instead. Returns false and doesn't change the value if no member has
// the number.
template <Engine::NamedEnum E>
bool GetFieldAsInt(const Json& object, E& value, std::string_view key) {
    const Json& json = object[key];
    const auto member = Engine::Enum::FromValue<E>(static_cast<std::int32_t>(json.Integer().value_or(0)));
    if (!json.Exists() || !member) return false;
    value = *member;
    return true;
}
template <Engine::NamedEnum E>
void SetFieldAsInt(Json& object, std::string_view key, E value) {
    object.Set(key, static_cast<std::int64_t>(value));
}

// Default conversions for the items and keys of the collections below.
template <class T, class MakeEmpty = DefaultConstructor>
struct ReadAs {
    T operator()(const Json& json) const {
        T value = [&]() -> T {
            if constexpr (std::same_as<std::invoke_result_t<const MakeEmpty&>, T>) {
                return makeEmpty();
            } else {
                return T{};
            }
        }();
        LoadValue(json, value, makeEmpty);
        return value;
    }
    MakeEmpty makeEmpty;
};
template <class Key>
struct ParseAs {
    Key operator()(const std::string& text) const {
        if constexpr (Engine::NamedEnum<Key>) {
            return LoadEnumField<Key>(text);
        } else if constexpr (std::is_arithmetic_v<Key>) {
            return Engine::RequireNumber<Key>(text);
        } else {
            return Key(text);
        }
    }
};
struct SaveAny {
    Json operator()(const auto& value) const { return SaveValue(value); }
};
struct PrintAny {
    template <class Key>
    std::string operator()(const Key& key) const {
        if constexpr (Engine::NamedEnum<Key>) {
            return SaveEnumField(key);
        } else if constexpr (std::is_arithmetic_v<Key>) {
            return std::to_string(key);
        } else {
            return std::string(key);
        }
    }
};

// Lists are arrays. An object can be loaded as the list of its members' values.
template <class T, class CreateItem = ReadAs<T>>
std::vector<T> LoadFromArray(const Json& json, CreateItem&& createItem = {}) {
    const std::vector<Json>& values = json.Values();
    std::vector<T> items;
    items.reserve(values.size());
    for (std::size_t i = 0; i < values.size(); ++i) {
        ReadAt(i, [&] {
            T item = createItem(values[i]);
            if constexpr (Detail::IsPointer<T>) {
                if (!item) return;
            }
            items.push_back(std::move(item));
        });
    }
    return items;
}
template <class Items, class SaveItem = SaveAny>
Json SaveToArray(const Items& items, SaveItem&& saveItem = {}) {
    Json array = Json::Array();
    for (const auto& item : items) array.Append(saveItem(item));
    return array;
}

// An item that isn't a text gives an empty one.
std::vector<std::string> LoadStringsFromArray(const Json& json);
// An item that isn't a whole number gives 0.
std::vector<std::int32_t> LoadIntegersFromArray(const Json& json);
template <Engine::NamedEnum E>
std::vector<E> LoadEnumsFromArray(const Json& json) {
    return LoadFromArray<E>(json);
}
Json SaveStringsToArray(const auto& texts) { return SaveToArray(texts); }
Json SaveIntegersToArray(const auto& integers) { return SaveToArray(integers); }
Json SaveEnumsToArray(const auto& values) { return SaveToArray(values); }

// Sets are arrays of texts.
template <class T, class ParseItem = ParseAs<T>>
Engine::OrderedSet<T> LoadHashSetFromStringsArray(const Json& json, ParseItem&& parseItem = {}) {
    const std::vector<std::string> texts = LoadStringsFromArray(json);
    Engine::OrderedSet<T> set;
    for (std::size_t i = 0; i < texts.size(); ++i) {
        ReadAt(i, [&] { set.Add(parseItem(texts[i])); });
    }
    return set;
}
Json SaveHashSetToStringsArray(const auto& set) { return SaveToArray(set, PrintAny()); }

// Dictionaries are objects. Throws if a key occurs twice.
template <class Key, class Value, class ParseKey = ParseAs<Key>, class CreateValue = ReadAs<Value>>
Engine::OrderedMap<Key, Value> LoadDictionary(const Json& json, ParseKey&& parseKey = {},
                                              CreateValue&& createValue = {}) {
    const std::vector<std::string>& keys = json.Keys();
    const std::vector<Json>& values = json.Values();
    Engine::OrderedMap<Key, Value> dictionary;
    for (std::size_t i = 0; i < keys.size(); ++i) {
        ReadAt(keys[i], [&] {
            const Key key = parseKey(keys[i]);
            dictionary.Add(key, createValue(values[i]));
        });
    }
    return dictionary;
}
template <class PrintKey = PrintAny, class SaveItem = SaveAny>
Json SaveDictionary(const auto& dictionary, PrintKey&& printKey = {}, SaveItem&& saveItem = {}) {
    Json object = Json::Object();
    for (const auto& [key, value] : dictionary) {
        const std::string name = printKey(key);
        object.Add(name, saveItem(value));
    }
    return object;
}

template <class Value, class CreateValue = ReadAs<Value>>
auto LoadStringKeyDictionary(const Json& json, CreateValue&& createValue = {}) {
    return LoadDictionary<std::string, Value>(json, std::identity(), createValue);
}
template <Engine::NamedEnum Key, class Value, class CreateValue = ReadAs<Value>>
auto LoadEnumKeyDictionary(const Json& json, CreateValue&& createValue = {}) {
    return LoadDictionary<Key, Value>(json, ParseAs<Key>(), createValue);
}
template <class SaveItem = SaveAny>
Json SaveStringKeyDictionary(const auto& dictionary, SaveItem&& saveItem = {}) {
    return SaveDictionary(dictionary, PrintAny(), saveItem);
}
template <class SaveItem = SaveAny>
Json SaveEnumKeyDictionary(const auto& dictionary, SaveItem&& saveItem = {}) {
    return SaveDictionary(dictionary, PrintAny(), saveItem);
}
Json SaveStringDictionary(const auto& dictionary) { return SaveDictionary(dictionary); }

// Sorts the keys of every object in the tree in natural order: "item9" comes before "item10".
void SortKeys(Json& json);

template <class T, class MakeEmpty>
void LoadValue(const Json& json, T& value, const MakeEmpty& makeEmpty) {
    if constexpr (std::same_as<T, bool>) {
        value = json.AsBool();
    } else if constexpr (std::same_as<T, std::int32_t>) {
        value = json.AsInt();
    } else if constexpr (std::integral<T>) {
        value = static_cast<T>(json.AsInt64());
    } else if constexpr (std::floating_point<T>) {
        value = json.AsFloat();
    } else if constexpr (std::same_as<T, std::string>) {
        value = json.AsText();
    } else if constexpr (std::same_as<T, Json>) {
        value = json.Clone();
    } else if constexpr (Engine::NamedEnum<T>) {
        value = LoadEnumField<T>(json.AsText());
    } else if constexpr (std::same_as<T, Engine::DateTime>) {
        value = LoadDateTime(json);
    } else if constexpr (std::same_as<T, Engine::TimeSpan>) {
        value = LoadTimeSpan(json);
    } else if constexpr (std::same_as<T, Engine::Color>) {
        value = LoadColor(json);
    } else if constexpr (std::same_as<T, Engine::Vec2>) {
        value = LoadVector2(json);
    } else if constexpr (std::same_as<T, std::vector<std::string>>) {
        value = LoadStringsFromArray(json);
    } else if constexpr (std::same_as<T, std::vector<std::int32_t>>) {
        value = LoadIntegersFromArray(json);
    } else if constexpr (Detail::Is<std::vector, T>) {
        using Item = typename T::value_type;
        value = LoadFromArray<Item>(json, ReadAs<Item, MakeEmpty>{makeEmpty});
    } else if constexpr (Detail::Is<std::optional, T>) {
        value = ReadAs<typename T::value_type, MakeEmpty>{makeEmpty}(json);
    } else if constexpr (Detail::IsPointer<T>) {
        value = T::element_type::CreateFromJson(json);
    } else if constexpr (Detail::Is<Engine::OrderedSet, T>) {
        value = LoadHashSetFromStringsArray<typename T::value_type>(json);
    } else if constexpr (Detail::Is<Engine::OrderedMap, T>) {
        using Key = std::remove_const_t<typename T::value_type::first_type>;
        using Value = typename T::value_type::second_type;
        value = LoadDictionary<Key, Value>(json, ParseAs<Key>(), ReadAs<Value, MakeEmpty>{makeEmpty});
    } else if constexpr (requires { value.Load(json, makeEmpty); }) {
        value.Load(json, makeEmpty);
    } else {
        value.Load(json);
    }
}

template <class T>
Json SaveValue(const T& value) {
    if constexpr (std::constructible_from<Json, const T&>) {
        return value;
    } else if constexpr (std::same_as<T, Json>) {
        return value.Clone();
    } else if constexpr (Engine::NamedEnum<T>) {
        return SaveEnumField(value);
    } else if constexpr (std::same_as<T, Engine::DateTime>) {
        return SaveDateTime(value);
    } else if constexpr (std::same_as<T, Engine::TimeSpan>) {
        return SaveTimeSpan(value);
    } else if constexpr (std::same_as<T, Engine::Color>) {
        return SaveColor(value);
    } else if constexpr (std::same_as<T, Engine::Vec2>) {
        return SaveVector2(value);
    } else if constexpr (Detail::Is<std::vector, T>) {
        return SaveToArray(value);
    } else if constexpr (Detail::Is<std::optional, T>) {
        return value ? SaveValue(*value) : Json();
    } else if constexpr (Detail::IsPointer<T>) {
        return value ? value->Save() : Json();
    } else if constexpr (Detail::Is<Engine::OrderedSet, T>) {
        return SaveHashSetToStringsArray(value);
    } else if constexpr (Detail::Is<Engine::OrderedMap, T>) {
        return SaveDictionary(value);
    } else {
        return value.Save();
    }
}

template <class T, class MakeEmpty>
bool GetField(const Json& object, T& value, std::string_view key, const MakeEmpty& makeEmpty) {
    const Json& json = object[key];
    if (!json.Exists() || json.GetKind() == Json::Kind::Null) return false;
    ReadAt(key, [&] { LoadValue(json, value, makeEmpty); });
    return true;
}

}  // namespace Qarn::JSONObjectUtils
