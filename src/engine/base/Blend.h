#pragma once

#include <algorithm>

#include "engine/base/Color.h"
#include "engine/base/Vectors.h"

namespace Engine {

// From one value to another while the amount goes from 0 to 1. Beyond that it goes further, as eases that overshoot
// want it.
template <class T>
T Blend(const T& from, const T& to, float amount) {
    return static_cast<T>(from + (to - from) * amount);
}
// The short way round.
inline Quat Blend(const Quat& from, const Quat& to, float amount) { return glm::slerp(from, to, amount); }
// Colours never go further.
inline Color Blend(const Color& from, const Color& to, float amount) {
    amount = std::clamp(amount, 0.0f, 1.0f);
    return {Blend(from.r, to.r, amount), Blend(from.g, to.g, amount), Blend(from.b, to.b, amount),
            Blend(from.a, to.a, amount)};
}

}  // namespace Engine
