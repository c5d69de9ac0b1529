/*
 * Provides integer points and sizes with arithmetic and hashing. Each type has a function Each
 * that applies a function coordinate by coordinate, and the operators are written once on top of
 * it for the types that IntegerTuple lists. The std::hash specialization at the end passes on the
 * types' HashCode, so that they can be keys of unordered containers.
 */
#pragma once

#include <algorithm>
#include <compare>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>

namespace Brimwick::Mathematics {

// A point with whole coordinates. Points are ordered by x, then by y, then by z. In the names of the unit vectors p
// stands for 1, n for -1 and z for 0.
struct Point2I {
    std::int32_t x = 0, y = 0;

    static constexpr Point2I pz() { return {1, 0}; }
    static constexpr Point2I zp() { return {0, 1}; }
    static constexpr Point2I zz() { return {0, 0}; }
    static constexpr Point2I nz() { return {-1, 0}; }
    static constexpr Point2I zn() { return {0, -1}; }

    constexpr std::int32_t Minimum() const { return std::min(x, y); }
    constexpr std::int32_t Maximum() const { return std::max(x, y); }
    // Equal points have equal hashes, but different ones can share one: (3, 5) and (5, 3) both
    // give 6, and points with x equal to y give 0.
    constexpr std::int32_t HashCode() const { return x ^ y; }

    // Calls the function once per coordinate, with that coordinate of all points:
    // Each(std::plus(), a, b) gives {a.x + b.x, a.y + b.y}. The braces forbid narrowing, so a
    // function that calculates in 64 bits must cast its result.
    static constexpr Point2I Each(auto function, const auto&... points) {
        return {function(points.x...), function(points.y...)};
    }
    // Compares the members in the order of their declaration, so reordering them would change how
    // points sort. The default also provides ==.
    friend constexpr auto operator<=>(const Point2I&, const Point2I&) = default;
};

struct Point3I {
    std::int32_t x = 0, y = 0, z = 0;

    static constexpr Point3I pzz() { return {1, 0, 0}; }
    static constexpr Point3I zpz() { return {0, 1, 0}; }
    static constexpr Point3I zzp() { return {0, 0, 1}; }
    static constexpr Point3I nzz() { return {-1, 0, 0}; }
    static constexpr Point3I znz() { return {0, -1, 0}; }
    static constexpr Point3I zzn() { return {0, 0, -1}; }

    constexpr std::int32_t Minimum() const { return std::min({x, y, z}); }
    constexpr std::int32_t Maximum() const { return std::max({x, y, z}); }
    constexpr std::int32_t HashCode() const { return x ^ y ^ z; }

    static constexpr Point3I Each(auto function, const auto&... points) {
        return {function(points.x...), function(points.y...), function(points.z...)};
    }
    friend constexpr auto operator<=>(const Point3I&, const Point3I&) = default;
};

struct Size2I {
    std::int32_t width = 0, height = 0;

    // Negative if just one side is: (-2, 3) gives -6.
    constexpr std::int32_t Area() const { return width * height; }
    constexpr Size2I Absolute() const {
        return Each([](std::int32_t length) { return length < 0 ? -length : length; }, *this);
    }

    constexpr std::int32_t Minimum() const { return std::min(width, height); }
    constexpr std::int32_t Maximum() const { return std::max(width, height); }
    constexpr std::int32_t HashCode() const { return width ^ height; }

    static constexpr Size2I Each(auto function, const auto&... sizes) {
        return {function(sizes.width...), function(sizes.height...)};
    }
    friend constexpr bool operator==(const Size2I&, const Size2I&) = default;
};

// Returns the coordinates as "1, -2, 3".
inline std::string ToText(const Point3I& point) {
    return std::to_string(point.x) + ", " + std::to_string(point.y) + ", " + std::to_string(point.z);
}

// Keeps the operators and the hash from applying to other types. A type added here needs Each and
// HashCode.
template <class T>
concept IntegerTuple = std::same_as<T, Point2I> || std::same_as<T, Point3I> || std::same_as<T, Size2I>;

// These operators work on each coordinate, and wrap around on overflow.
template <IntegerTuple T>
constexpr T operator-(const T& a) {
    return T::Each(std::negate(), a);
}
template <IntegerTuple T>
constexpr T operator+(const T& a, const T& b) {
    return T::Each(std::plus(), a, b);
}
template <IntegerTuple T>
constexpr T operator-(const T& a, const T& b) {
    return T::Each(std::minus(), a, b);
}
template <IntegerTuple T>
constexpr T operator*(const T& a, std::int32_t factor) {
    return T::Each([factor](std::int32_t number) { return number * factor; }, a);
}
// Rounds toward zero. Division by zero gives zero.
template <IntegerTuple T>
constexpr T operator/(const T& a, std::int32_t divisor) {
    // Integer division by zero is undefined, so it must not reach the lambda. Otherwise (-7, 7) /
    // 2 gives (-3, 3), and -2147483648 / -1 gives 2147483648, which the cast wraps back to
    // -2147483648.
    if (divisor == 0) return {};
    // In 64 bits, because processors refuse to divide the smallest number by -1.
    return T::Each([divisor](std::int64_t number) { return static_cast<std::int32_t>(number / divisor); }, a);
}

}  // namespace Brimwick::Mathematics

template <Brimwick::Mathematics::IntegerTuple T>
struct std::hash<T> {
    // A negative hash code, such as -1 for the point (-1, 0), becomes a very large number here.
    std::size_t operator()(const T& value) const { return static_cast<std::size_t>(value.HashCode()); }
};
