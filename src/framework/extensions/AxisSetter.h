#pragma once

#include <functional>

namespace Brimwick::Extensions {

// A function object that sets one coordinate of a vector property and keeps the others: SetPositionX(object, 10).
template <auto Get, auto Set, int axis>
struct AxisSetter {
    void operator()(auto& object, float value) const {
        auto vector = std::invoke(Get, object);
        vector[axis] = value;
        std::invoke(Set, object, vector);
    }
};

}  // namespace Brimwick::Extensions
