#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>

#include "engine/base/Enum.h"
#include "engine/base/Numbers.h"
#include "engine/base/Vectors.h"

namespace Engine {

// Thrown for a format that is broken or doesn't fit its arguments. Texts come from translators, so callers often show
// the unformatted text then.
struct FormatError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A value for a placeholder: a number, a text, a bool ("True"), an enumeration's member (its name) or a vector ("(1.00,
// 2.00)").
class FormatArgument {
public:
    FormatArgument(std::string text) : value_(std::move(text)) {}
    FormatArgument(std::string_view text) : value_(std::string(text)) {}
    FormatArgument(const char* text) : value_(std::string(text)) {}
    FormatArgument(char character) : value_(std::string(1, character)) {}
    FormatArgument(std::same_as<bool> auto value) : FormatArgument(value ? "True" : "False") {}
    template <std::integral Whole>
        requires(!std::same_as<Whole, bool>)
    FormatArgument(Whole value) : value_(static_cast<std::int64_t>(value)) {}
    FormatArgument(float value);
    FormatArgument(double value) : value_(value) {}
    FormatArgument(std::same_as<Vec2> auto value)
        : value_('(' + ToFixed(value.x, 2) + ", " + ToFixed(value.y, 2) + ')') {}
    FormatArgument(NamedEnum auto value) : value_(Enum::Describe(value)) {}

    // `specifier` is what follows the colon in the placeholder: "D2" of {0:D2}. Texts ignore it.
    std::string ToText(std::string_view specifier = "") const;

    friend bool operator==(const FormatArgument&, const FormatArgument&) = default;

private:
    std::variant<std::int64_t, double, std::string> value_;
};

// Replaces the placeholders {0}, {1} ... by arguments. Numbers may have a specifier: {0:D2} for at least two digits,
// {0:N0} for groups of three ("1,234"), {0:0.0} and {0:0.##} for decimals, where # leaves out trailing zeros. {{ and }}
// are literal braces.
std::string Format(std::string_view format, std::span<const FormatArgument> arguments);

template <class... Arguments>
    requires(std::constructible_from<FormatArgument, const Arguments&> && ...)
std::string Format(std::string_view format, const Arguments&... arguments) {
    const std::array<FormatArgument, sizeof...(Arguments)> list{FormatArgument(arguments)...};
    return Format(format, std::span<const FormatArgument>(list));
}

}  // namespace Engine
