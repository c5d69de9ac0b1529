#pragma once

#include <cstddef>
#include <memory>
#include <stdexcept>
#include <vector>

namespace Engine {

class SceneObject;

// The children of an object or the roots of a scene, in their order. Removing an object near either end is fast,
// because many are often destroyed in a row.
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

    SceneObject& Add(value_type object);
    std::size_t IndexOf(const SceneObject& object) const;  // size() if the object isn't in the list
    value_type Take(std::size_t index);
    void Move(std::size_t from, std::size_t to);

private:
    std::vector<value_type> all_;
    std::size_t first_ = 0;  // index of the first object in all_; those before it were removed
};

}  // namespace Engine
