#pragma once

#include <algorithm>

#include "engine/base/Color.h"
#include "engine/base/Vectors.h"

namespace Engine {

// The value between `from` (amount 0) and `to` (amount 1). Amounts outside 0 to 1 extrapolate, for eases that
// overshoot.
template <class T>
T Lerp(const T& from, const T& to, float amount) {
    return static_cast<T>(from + (to - from) * amount);
}
// Turns along the shorter arc.
inline Quat Lerp(const Quat& from, const Quat& to, float amount) { return glm::slerp(from, to, amount); }
// Colours don't extrapolate.
inline Color Lerp(const Color& from, const Color& to, float amount) {
    amount = std::clamp(amount, 0.0f, 1.0f);
    return {Lerp(from.r, to.r, amount), Lerp(from.g, to.g, amount), Lerp(from.b, to.b, amount),
            Lerp(from.a, to.a, amount)};
}

}  // namespace Engine
