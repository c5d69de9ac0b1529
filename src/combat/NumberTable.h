#pragma once

#include <array>
#include <cstddef>

namespace Qarn {

// Base class of tables with a number for each member of an enumeration whose values count from 0. Table is the derived
// class.
template <class Table, class Key, std::size_t Size>
struct NumberTable {
    std::array<float, Size> values{};

    static Table Filled(float value) {
        Table table;
        table.values.fill(value);
        return table;
    }

    // The key must be less than Size.
    float& operator[](Key key) { return values[static_cast<std::size_t>(key)]; }
    float operator[](Key key) const { return values[static_cast<std::size_t>(key)]; }

    bool IsZero() const { return values == std::array<float, Size>{}; }
    float Sum() const {
        float sum = 0;
        for (const float value : values) sum += value;
        return sum;
    }

    friend Table operator+(Table a, const Table& b) {
        for (std::size_t i = 0; i < Size; ++i) a.values[i] += b.values[i];
        return a;
    }
    friend Table operator-(Table a, const Table& b) {
        for (std::size_t i = 0; i < Size; ++i) a.values[i] -= b.values[i];
        return a;
    }
    friend Table operator*(Table a, float factor) {
        for (float& value : a.values) value *= factor;
        return a;
    }
    friend Table operator*(float factor, const Table& a) { return a * factor; }
    friend Table operator/(Table a, float divider) {
        for (float& value : a.values) value /= divider;
        return a;
    }
    friend Table LerpUnclamped(const Table& a, const Table& b, float t) { return a * (1 - t) + b * t; }
    friend bool operator==(const Table& a, const Table& b) { return a.values == b.values; }
};

}  // namespace Qarn
