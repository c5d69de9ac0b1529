#include "engine/base/Numbers.h"

#include <algorithm>
#include <charconv>
#include <iterator>
#include <stdexcept>
#include <type_traits>

#include "engine/base/Text.h"

namespace Engine {

namespace {

std::string WithoutGroupCommas(std::string_view text) {
    const auto whole = std::min(text.find_first_of(".eE"), text.size());
    std::string plain(text.substr(0, whole));
    std::erase(plain, ',');
    return plain.append(text.substr(whole));
}

template <class T, class... Form>
std::string Write(T value, Form... form) {
    char buffer[64];
    return {buffer, std::to_chars(buffer, std::end(buffer), value, form...).ptr};
}

}  // namespace

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    text = Trim(text);
    const bool hasSign = text.starts_with('+') || text.starts_with('-');
    if (text.find_first_of(".0123456789") != hasSign) return std::nullopt;  // "+-5", ",5", "inf"
    if (text.starts_with('+')) text.remove_prefix(1);

    std::string plain;
    if (std::is_floating_point_v<T> && text.find(',') != std::string_view::npos)
        text = plain = WithoutGroupCommas(text);

    T value;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

template <class T>
T RequireNumber(std::string_view text) {
    if (const auto value = ParseNumber<T>(text)) return *value;
    const char* kind = std::is_integral_v<T> ? "whole number" : "number";
    throw std::invalid_argument("\"" + std::string(text) + "\" is no " + kind + ", or one that doesn't fit");
}

template std::optional<std::int32_t> ParseNumber(std::string_view);
template std::optional<std::int64_t> ParseNumber(std::string_view);
template std::optional<float> ParseNumber(std::string_view);
template std::optional<double> ParseNumber(std::string_view);
template std::int32_t RequireNumber(std::string_view);
template std::int64_t RequireNumber(std::string_view);
template float RequireNumber(std::string_view);
template double RequireNumber(std::string_view);

std::string ToText(float value) { return Write(value); }
std::string ToText(double value) { return Write(value); }

std::string ToText(double value, int digits) {
    std::string text = Write(value, std::chars_format::general, digits);
    std::replace(text.begin(), text.end(), 'e', 'E');
    return text;
}

}  // namespace Engine
