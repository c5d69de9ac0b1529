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

// A format that can't be filled. Texts come from translators, so callers often show the raw text then.
struct FormatError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// What fills a place in a format: a number, a text, "True" or "False", a member's name, or a vector: "(1.00, 2.00)".
class FormatArgument {
public:
    FormatArgument(std::string text) : value_(std::move(text)) {}
    FormatArgument(std::string_view text) : value_(std::string(text)) {}
    FormatArgument(const char* text) : value_(std::string(text)) {}
    FormatArgument(char character) : value_(std::string(1, character)) {}
    FormatArgument(std::same_as<bool> auto value) : FormatArgument(value ? "True" : "False") {}
    template <std::integral Whole>
    requires(!std::same_as<Whole, bool>) FormatArgument(Whole value) : value_(static_cast<std::int64_t>(value)) {}
    FormatArgument(float value);
    FormatArgument(double value) : value_(value) {}
    FormatArgument(std::same_as<Vec2> auto value)
        : value_('(' + ToFixed(value.x, 2) + ", " + ToFixed(value.y, 2) + ')') {}
    FormatArgument(NamedEnum auto value) : value_(Enum::Describe(value)) {}

    // In the form that stands behind the colon, if there is one; a text ignores it.
    std::string ToText(std::string_view form = "") const;

    friend bool operator==(const FormatArgument&, const FormatArgument&) = default;

private:
    std::variant<std::int64_t, double, std::string> value_;
};

// Fills the places {0}, {1} ... of a format. Numbers may have a form: {0:D2} for at least two digits, {0:N0} for groups
// of three ("1,234"), {0:0.0} and {0:0.##} for decimals, of which # stands for one that is left out if it is zero.
// {{ and }} give single braces.
std::string Format(std::string_view format, std::span<const FormatArgument> arguments);

template <class... Arguments>
requires(std::constructible_from<FormatArgument, const Arguments&>&&...) std::string
    Format(std::string_view format, const Arguments&... arguments) {
    const std::array<FormatArgument, sizeof...(Arguments)> list{FormatArgument(arguments)...};
    return Format(format, std::span<const FormatArgument>(list));
}

}  // namespace Engine
