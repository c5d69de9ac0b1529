#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <vector>

#include "shell/utils/MathUtils.h"

// Functions that interpolate the stats of a card between the first level of its rank (t = 0) and the last (t = 1).
// Levels beyond the last one extrapolate.
namespace Qarn {

inline float LerpUnclamped(float a, float b, float t) { return a + (b - a) * t; }
inline std::int32_t LerpUnclamped(std::int32_t a, std::int32_t b, float t) { return MathUtils::LerpUnclamped(a, b, t); }
// Returns `a` if one of the values is missing.
template <class T>
std::optional<T> LerpUnclamped(const std::optional<T>& a, const std::optional<T>& b, float t) {
    return a && b ? LerpUnclamped(*a, *b, t) : a;
}

// Interpolates the given fields of an object: LerpFields<&SlugType::time, &SlugType::blast>(a, b, 0.5f).
template <auto... Fields, class T>
void LerpFields(T& object, const T& other, float t) {
    ((object.*Fields = LerpUnclamped(object.*Fields, other.*Fields, t)), ...);
}

// Interpolates the items of a list. Items that the other list lacks keep their values.
template <class Item>
void LerpItems(std::vector<Item>& items, const std::vector<Item>& others, float t) {
    for (std::size_t i = 0; i < std::min(items.size(), others.size()); ++i) items[i].Lerp(others[i], t);
}

}  // namespace Qarn
