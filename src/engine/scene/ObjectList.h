#pragma once

#include <algorithm>
#include <cstddef>
#include <memory>
#include <stdexcept>
#include <utility>
#include <vector>

namespace Engine {

class SceneObject;

// The children of an object or the roots of a scene, in their order. Taking one out near either end moves few others,
// because many are often destroyed one after the other.
class ObjectList {
public:
    using value_type = std::unique_ptr<SceneObject>;
    using const_iterator = const value_type*;

    const_iterator begin() const { return all_.data() + first_; }
    const_iterator end() const { return all_.data() + all_.size(); }
    std::size_t size() const { return all_.size() - first_; }
    bool empty() const { return size() == 0; }
    const value_type& operator[](std::size_t index) const { return begin()[index]; }
    const value_type& at(std::size_t index) const {
        return index < size() ? begin()[index] : throw std::out_of_range("there is no such object");
    }
    const value_type& back() const { return end()[-1]; }

    SceneObject& Add(value_type object) { return *all_.emplace_back(std::move(object)); }

    // The size if it isn't here.
    std::size_t IndexOf(const SceneObject& object) const {
        for (std::size_t front = 0, back = size(); front < back; ++front) {
            if (begin()[front].get() == &object) return front;
            if (begin()[--back].get() == &object) return back;
        }
        return size();
    }

    value_type Take(std::size_t index) {
        const auto first = all_.begin() + first_, taken = first + index;
        value_type object = std::move(*taken);
        if (index >= size() / 2) {
            all_.erase(taken);
        } else {
            std::move_backward(first, taken, taken + 1);
            if (++first_ > size()) all_.erase(all_.begin(), all_.begin() + std::exchange(first_, 0));
        }
        return object;
    }

    void Move(std::size_t from, std::size_t to) {
        const auto first = all_.begin() + first_;
        if (from < to) {
            std::rotate(first + from, first + from + 1, first + to + 1);
        } else {
            std::rotate(first + to, first + from, first + from + 1);
        }
    }

private:
    std::vector<value_type> all_;
    std::size_t first_ = 0;  // those before it have been taken out
};

}  // namespace Engine
