/*
 * Keeps owned objects in order in one vector, whose first first_ entries are empty, so that taking
 * from either end shifts few objects.
 */
#include "engine/scene/ObjectList.h"

#include <algorithm>
#include <utility>

#include "engine/scene/SceneObject.h"

namespace Engine {

SceneObject& ObjectList::Add(value_type object) { return *all_.emplace_back(std::move(object)); }

std::size_t ObjectList::IndexOf(const SceneObject& object) const {
    // Searches from both ends at once: of 5 objects it looks at 0, 4, 1, 3, 2.
    for (std::size_t front = 0, back = size(); front < back; ++front) {
        if (begin()[front].get() == &object) return front;
        if (begin()[--back].get() == &object) return back;
    }
    return size();
}

ObjectList::value_type ObjectList::Take(std::size_t index) {
    const auto first = all_.begin() + first_, taken = first + index;
    value_type object = std::move(*taken);
    // Shifts the shorter side: of 10 objects, taking index 2 moves the two before it.
    if (index >= size() / 2) {
        all_.erase(taken);
    } else {
        std::move_backward(first, taken, taken + 1);
        if (++first_ > size()) all_.erase(all_.begin(), all_.begin() + std::exchange(first_, 0));
    }
    return object;
}

void ObjectList::Move(std::size_t from, std::size_t to) {
    const auto first = all_.begin() + first_;
    if (from < to) {
        // Moving 1 to 3 turns A B C D into A C D B.
        std::rotate(first + from, first + from + 1, first + to + 1);
    } else {
        std::rotate(first + to, first + from, first + from + 1);
    }
}

}  // namespace Engine
