#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <vector>

#include "shell/utils/MathUtils.h"

// The stats of a card's level lie between those of the first and the last level of its rank. Beyond the last level they
// go on in the same way.
namespace Qarn {

inline float LerpUnclamped(float a, float b, float t) { return a + (b - a) * t; }
inline std::int32_t LerpUnclamped(std::int32_t a, std::int32_t b, float t) { return MathUtils::LerpUnclamped(a, b, t); }
// A value that only one card has doesn't change.
template <class T>
std::optional<T> LerpUnclamped(const std::optional<T>& a, const std::optional<T>& b, float t) {
    return a && b ? LerpUnclamped(*a, *b, t) : a;
}

// Moves these fields of an object toward those of another: LerpFields<&SlugType::time, &SlugType::blast>(a, b, 0.5f).
template <auto... Fields, class T>
void LerpFields(T& object, const T& other, float t) {
    ((object.*Fields = LerpUnclamped(object.*Fields, other.*Fields, t)), ...);
}

// The same for lists, as far as both reach.
template <class Item>
void LerpItems(std::vector<Item>& items, const std::vector<Item>& others, float t) {
    for (std::size_t i = 0; i < std::min(items.size(), others.size()); ++i) items[i].Lerp(others[i], t);
}

}  // namespace Qarn
