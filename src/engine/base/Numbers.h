#pragma once

#include <cmath>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

// Numbers that are the same on every device: no locale and no conversion whose result is undefined.
namespace Engine {

// Cuts toward zero. What doesn't fit becomes the nearest number that does; NaN becomes 0.
template <class Integer = std::int32_t>
constexpr Integer ToInt(double value) {
    constexpr auto Min = std::numeric_limits<Integer>::min(), Max = std::numeric_limits<Integer>::max();
    if (value != value) return 0;
    if (value <= static_cast<double>(Min)) return Min;
    if (value >= static_cast<double>(Max)) return Max;
    return static_cast<Integer>(value);
}
constexpr std::int64_t ToInt64(double value) { return ToInt<std::int64_t>(value); }

// To the nearest whole number; a half goes to the even neighbour, or away from zero.
inline double RoundToEven(double value) { return std::nearbyint(value); }
inline double RoundAway(double value) { return std::round(value); }

// T is std::int32_t, std::int64_t, float or double. Blanks around the number and a sign are fine. Floats may also have
// an exponent, and commas between the digits before the point: "1,000.5", "1e3". None for any other text, and for a
// number that doesn't fit.
template <class T>
std::optional<T> ParseNumber(std::string_view text);
// Throws std::invalid_argument in place of none.
template <class T>
T RequireNumber(std::string_view text);

// A text that has nothing but hexadecimal digits, 8 at most: "ff8000", "FF". None for any other.
std::optional<std::uint32_t> ParseHexadecimal(std::string_view digits);

// The shortest text that reads back as the same number.
std::string ToText(float value);
std::string ToText(double value);
// With so many significant digits at most: "0.5", "90000", and "8.64E+07" for what has more digits before the point.
std::string ToText(double value, int digits);

// The number that people mean by a float: 0.35, where the float itself is 0.3499999940395355.
double ToDecimal(float value);
// With so many decimals, of which a half is rounded away from zero: "0.4" for 0.35.
std::string ToFixed(double value, int decimals);
inline std::string ToFixed(float value, int decimals) { return ToFixed(ToDecimal(value), decimals); }

}  // namespace Engine
