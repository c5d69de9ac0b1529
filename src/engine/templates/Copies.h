#pragma once

#include <cstddef>
#include <unordered_map>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Engine {

// Leads from the objects and components of a tree to those of the copy that is being made of it.
struct Copies {
    const std::unordered_map<const void*, std::size_t>& places;  // in the lists of copies, by the originals' addresses
    std::vector<SceneObject*> objects;
    std::vector<Component*> components;

    SceneObject* Of(SceneObject* original) const {
        const auto place = places.find(original);
        return place == places.end() ? original : objects[place->second];
    }
    // T may be an interface.
    template <class T>
    T* Of(T* original) const {
        const auto place = places.find(dynamic_cast<const void*>(original));
        return place == places.end() ? original : Detail::As<T>(components[place->second]);
    }
};

}  // namespace Engine
