#pragma once

#include <cmath>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

// Conversions of numbers that give the same result on every device: without a locale and without undefined behaviour.
namespace Engine {

// Rounds toward zero and clamps to the range of Integer. NaN becomes 0.
template <class Integer = std::int32_t>
constexpr Integer ToInt(double value) {
    constexpr auto Min = std::numeric_limits<Integer>::min(), Max = std::numeric_limits<Integer>::max();
    if (value != value) return 0;
    if (value <= static_cast<double>(Min)) return Min;
    if (value >= static_cast<double>(Max)) return Max;
    return static_cast<Integer>(value);
}
constexpr std::int64_t ToInt64(double value) { return ToInt<std::int64_t>(value); }

// Both round to the nearest whole number. They differ for halves, which go to the even number or away from zero.
inline double RoundToEven(double value) { return std::nearbyint(value); }
inline double RoundAway(double value) { return std::round(value); }

// T is std::int32_t, std::int64_t, float or double. White space around the number and a sign are allowed;
// floating-point numbers may also have an exponent and commas between groups of digits: "1,000.5", "1e3". None for
// other texts and for numbers out of range.
template <class T>
std::optional<T> ParseNumber(std::string_view text);
// The same, but throws std::invalid_argument where ParseNumber gives none.
template <class T>
T RequireNumber(std::string_view text);

// Up to 8 hexadecimal digits and nothing else: "ff8000", "FF". None for other texts.
std::optional<std::uint32_t> ParseHexadecimal(std::string_view digits);

// The shortest text that reads back as the same number.
std::string ToText(float value);
std::string ToText(double value);
// At most so many significant digits: "0.5", "90000", or "8.64E+07" if there are more digits before the point.
std::string ToText(double value, int digits);

// The decimal number that a float was written as: 0.35, where the float itself is 0.3499999940395355.
double ToDecimal(float value);
// With a fixed number of decimals. Halves are rounded away from zero: "0.4" for 0.35.
std::string ToFixed(double value, int decimals);
inline std::string ToFixed(float value, int decimals) { return ToFixed(ToDecimal(value), decimals); }

}  // namespace Engine
