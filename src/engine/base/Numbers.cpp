/*
 * Converts between numbers and text. Parsing accepts a text only if all of it is a number that
 * fits the type; ParseNumber reports failure as an empty result, which RequireNumber turns into an
 * exception. For output, ToDecimal first frees a float of the digits that its conversion to double
 * would reveal, and ToFixed then rounds and writes the decimals.
 */
#include "engine/base/Numbers.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <stdexcept>
#include <type_traits>

#include "engine/base/Text.h"

namespace Engine {

namespace {

// Commas after the point or in the exponent stay, so that parsing fails on them.
std::string WithoutGroupCommas(std::string_view text) {
    const auto whole = std::min(text.find_first_of(".eE"), text.size());
    return Replace(text.substr(0, whole), ",", "").append(text.substr(whole));
}

}  // namespace

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    text = Trim(text);
    const bool hasSign = text.starts_with('+') || text.starts_with('-');
    // The first digit or point must be at 0, or at 1 after a sign. The comparison uses `hasSign`
    // as that position.
    if (text.find_first_of(".0123456789") != hasSign) return std::nullopt;  // "+-5", ",5", "inf"
    if (text.starts_with('+')) text.remove_prefix(1);

    // Declared out here because `text` may become a view of it and is read until the end.
    std::string plain;
    if (std::is_floating_point_v<T> && text.find(',') != std::string_view::npos)
        text = plain = WithoutGroupCommas(text);

    T value;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // from_chars stops at the first character that doesn't fit, so "12a" is only rejected by
    // comparing `end`.
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

template <class T>
T RequireNumber(std::string_view text) {
    if (const auto value = ParseNumber<T>(text)) return *value;
    const char* kind = std::is_integral_v<T> ? "whole number" : "number";
    throw std::invalid_argument(fmt::format("\"{}\" is no {}, or one that doesn't fit", text, kind));
}

// The templates are defined in this file, so other files can use them only for the types listed
// here.
template std::optional<std::int32_t> ParseNumber(std::string_view);
template std::optional<std::int64_t> ParseNumber(std::string_view);
template std::optional<float> ParseNumber(std::string_view);
template std::optional<double> ParseNumber(std::string_view);
template std::int32_t RequireNumber(std::string_view);
template std::int64_t RequireNumber(std::string_view);
template float RequireNumber(std::string_view);
template double RequireNumber(std::string_view);

std::optional<std::uint32_t> ParseHexadecimal(std::string_view digits) {
    std::uint32_t value;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    return error == std::errc() && end == digits.data() + digits.size() ? std::optional(value) : std::nullopt;
}

std::string ToText(float value) { return fmt::format("{}", value); }
std::string ToText(double value) { return fmt::format("{}", value); }
std::string ToText(double value, int digits) {
    // The 16 extra characters hold the sign, the point, leading zeros as in "0.0001" or an
    // exponent such as "e-308".
    std::string text(digits + 16, '\0');
    const auto end = std::to_chars(text.data(), text.data() + text.size(), value, std::chars_format::general, digits);
    text.resize(end.ptr - text.data());
    return ToUpper(text);
}

// Floats from 1e7 on are whole numbers that 7 digits could cut short, so they are converted
// directly. Infinity and NaN also take that way; RequireNumber would throw for their texts.
double ToDecimal(float value) { return std::abs(value) < 1e7f ? RequireNumber<double>(ToText(value, 7)) : value; }

// The step toward 2 * value leads away from zero for both signs and leaves 0 as it is. It also
// settles exact halves, which fmt would round to even: 2.5 without decimals gives "3", not "2".
// Last, a negative number that rounds to zero loses its sign: "0.00" for -0.001.
std::string ToFixed(double value, int decimals) {
    // Some halves are stored a little too small: 1.005 is 1.00499999999999989. The next larger double is above the
    // half, and too close to change any other result, as long as doubles are precise enough for the digits that are
    // written.
    if (std::abs(value) * std::pow(10, decimals) < 1e15) value = std::nextafter(value, 2 * value);
    std::string text = fmt::format("{:.{}f}", value, decimals);
    const bool isZero = text.find_first_not_of("-0.") == std::string::npos;
    return isZero && text.starts_with('-') ? text.substr(1) : text;
}

}  // namespace Engine
