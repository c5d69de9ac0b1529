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

// What is wrong with a piece of JSON, after the keys that lead to it: "Vips: Points: a text in place of a number".
struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A value of JSON, or nothing at all: that is what a missing member reads as, and adding it does nothing. Members keep
// their order and may repeat. Trees are moved, and copied only by Clone.
class Json {
public:
    enum class Kind : std::uint8_t { Nothing, Null, Boolean, Number, Text, Array, Object };

    // Deeper trees are refused, whether read or built, so that whoever walks a tree may call itself.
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

    // Json::Array(1, 2.5, "three") and Json::Object("x", 1, "y", 2)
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

    // The other one becomes nothing.
    Json(Json&& other) noexcept;
    Json& operator=(Json&& other) noexcept;
    Json Clone() const;

    Kind GetKind() const {
        // Where the variant has two of them, a number is whole or a float.
        static constexpr Kind Kinds[] = {Kind::Nothing, Kind::Null,   Kind::Boolean,
                                         Kind::Number,  Kind::Number, Kind::Text};
        const Branch* branch = FindBranch();
        return branch ? branch->kind : Kinds[value_.index()];
    }
    bool Exists() const { return GetKind() != Kind::Nothing; }

    // These throw a JsonError for a value of another kind. A number that isn't whole is cut toward zero.
    bool AsBool() const { return Get<bool>(Kind::Boolean); }
    std::int32_t AsInt() const;
    std::int64_t AsInt64() const;
    float AsFloat() const;
    const std::string& AsText() const { return Get<std::string>(Kind::Text); }

    // The exact value of a number that was made from a whole number or written as one: 5, but neither 5.0 nor 5E+00.
    std::optional<std::int64_t> Integer() const;

    // The first member with this key, or an item of an array. Nothing if there is none.
    const Json& operator[](std::string_view key) const;
    const Json& operator[](std::size_t index) const;
    bool Has(std::string_view key) const { return (*this)[key].Exists(); }

    // The items of an array, or the values of an object's members; none for nothing. Throws for any other kind.
    const std::vector<Json>& Values() const;
    // The keys of an object's members, beside their values; none for nothing. Throws for any other kind.
    const std::vector<std::string>& Keys() const;

    // Puts a value at the end of an array.
    void Append(Json value);
    // Puts a member at the end of an object, even if there is one with this key.
    void Add(std::string_view key, Json value);
    // The same after taking the first member with this key away.
    void Set(std::string_view key, Json value);

    // Sorts the members of every object in the tree. Equal keys keep their order.
    using Before = std::function<bool(std::string_view, std::string_view)>;
    void SortKeys(const Before& before);

private:
    // What an array or object holds.
    struct Branch {
        Kind kind;
        int depth = 1;  // of the deepest tree that ever began here
        std::vector<std::string> keys;
        std::vector<Json> values;
    };

    explicit Json(Kind branch);
    Json(Kind kind, std::int64_t value);  // a whole number, true or false

    void AddAll() {}
    template <class... More>
    void AddAll(std::string_view key, Json value, More&&... more) {
        Add(key, std::move(value));
        AddAll(std::forward<More>(more)...);
    }

    [[noreturn]] void Refuse(Kind expected) const;
    template <class T>
    const T& Get(Kind kind) const {
        if (const T* value = std::get_if<T>(&value_)) return *value;
        Refuse(kind);
    }
    // Null for what is neither array nor object.
    Branch* FindBranch() const {
        const auto* branch = std::get_if<std::unique_ptr<Branch>>(&value_);
        return branch ? branch->get() : nullptr;
    }
    Branch& GetBranch(Kind kind) const;
    static void Append(Branch& branch, Json value);
    static void Sort(Branch& object, const Before& before);

    std::variant<std::monostate, std::nullptr_t, bool, std::int64_t, float, std::string, std::unique_ptr<Branch>>
        value_;
};

}  // namespace Qarn
