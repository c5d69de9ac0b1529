#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace Qarn {

// An error in JSON data. The message begins with the keys that lead to it: "Vips: Points: a text in place of a number".
struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A JSON value: a number, a text, an object with members, and so on. Its kind is Nothing for a missing member; adding
// such a value to an object or array does nothing. An object keeps the order of its members, and keys may repeat.
// Values can be moved, but are copied only by Clone.
class Json {
public:
    enum class Kind : std::uint8_t { Nothing, Null, Boolean, Number, Text, Array, Object };

    // Parsing or building a deeper tree throws, so that recursive functions can't overflow the stack.
    static constexpr int MaxDepth = 500;

    Json();
    Json(std::nullptr_t);
    template <std::integral Value>
    Json(Value value)
        : Json(std::same_as<Value, bool> ? Kind::Boolean : Kind::Number, static_cast<std::int64_t>(value)) {}
    Json(float value);
    Json(double value) : Json(static_cast<float>(value)) {}
    Json(std::string text);
    Json(std::string_view text) : Json(std::string(text)) {}
    Json(const char* text) : Json(std::string(text)) {}
    ~Json();

    // These create an array and an object: Json::Array(1, 2.5, "three") and Json::Object("x", 1, "y", 2).
    template <class... Values>
    static Json Array(Values&&... values) {
        Json array(Kind::Array);
        (array.Append(std::forward<Values>(values)), ...);
        return array;
    }
    template <class... KeysAndValues>
    static Json Object(KeysAndValues&&... members) {
        Json object(Kind::Object);
        object.AddAll(std::forward<KeysAndValues>(members)...);
        return object;
    }

    // The kind of a moved value becomes Nothing.
    Json(Json&& other) noexcept;
    Json& operator=(Json&& other) noexcept;
    Json Clone() const;

    Kind GetKind() const {
        // The kinds of the variant's types. Whole numbers and floats are both numbers.
        static constexpr Kind Kinds[] = {Kind::Nothing, Kind::Null,   Kind::Boolean,
                                         Kind::Number,  Kind::Number, Kind::Text};
        const Container* container = FindContainer();
        return container ? container->kind : Kinds[value_.index()];
    }
    bool Exists() const { return GetKind() != Kind::Nothing; }

    // These throw a JsonError for a value of another kind. AsInt and AsInt64 round toward zero.
    bool AsBool() const { return Get<bool>(Kind::Boolean); }
    std::int32_t AsInt() const;
    std::int64_t AsInt64() const;
    float AsFloat() const;
    const std::string& AsText() const { return Get<std::string>(Kind::Text); }

    // The exact value of a number that was created from an integer or written like one: 5, but not 5.0 or 5E+00.
    std::optional<std::int64_t> Integer() const;

    // The first member with this key, or the item of an array. Its kind is Nothing if it doesn't exist.
    const Json& operator[](std::string_view key) const;
    const Json& operator[](std::size_t index) const;
    bool Has(std::string_view key) const { return (*this)[key].Exists(); }

    // The items of an array, or the values of an object's members. Empty for Nothing; throws for any other kind.
    const std::vector<Json>& Values() const;
    // The keys of an object's members, in the order of Values. Empty for Nothing; throws for any other kind.
    const std::vector<std::string>& Keys() const;

    // Appends an item to an array.
    void Append(Json value);
    // Appends a member to an object, even if it already has the key.
    void Add(std::string_view key, Json value);
    // Removes the first member with this key, then appends the new one.
    void Set(std::string_view key, Json value);

    // Sorts the members of every object in the tree. Equal keys keep their order.
    using Less = std::function<bool(std::string_view, std::string_view)>;
    void SortKeys(const Less& less);

private:
    // The contents of an array or object.
    struct Container {
        Kind kind;
        int depth = 1;  // maximum nesting depth that this value has ever had
        std::vector<std::string> keys;
        std::vector<Json> values;
    };

    explicit Json(Kind container);
    Json(Kind kind, std::int64_t value);  // a whole number, true or false

    void AddAll() {}
    template <class... More>
    void AddAll(std::string_view key, Json value, More&&... more) {
        Add(key, std::move(value));
        AddAll(std::forward<More>(more)...);
    }

    [[noreturn]] void ThrowWrongKind(Kind expected) const;
    template <class T>
    const T& Get(Kind kind) const {
        if (const T* value = std::get_if<T>(&value_)) return *value;
        ThrowWrongKind(kind);
    }
    // Returns null if this is neither an array nor an object.
    Container* FindContainer() const {
        const auto* container = std::get_if<std::unique_ptr<Container>>(&value_);
        return container ? container->get() : nullptr;
    }
    Container& GetContainer(Kind kind) const;
    static void Append(Container& container, Json value);
    static void Sort(Container& object, const Less& less);

    std::variant<std::monostate, std::nullptr_t, bool, std::int64_t, float, std::string, std::unique_ptr<Container>>
        value_;
};

}  // namespace Qarn
