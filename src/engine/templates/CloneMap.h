#pragma once

#include <cstddef>
#include <unordered_map>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Engine {

// Leads from the objects and components of a tree to those of the copy that is being made of it.
struct CloneMap {
    const std::unordered_map<const void*, std::size_t>& indices;  // in the lists of copies, by the originals' addresses
    std::vector<SceneObject*> objects;
    std::vector<Component*> components;

    SceneObject* Of(SceneObject* original) const {
        const auto index = indices.find(original);
        return index == indices.end() ? original : objects[index->second];
    }
    // T may be an interface.
    template <class T>
    T* Of(T* original) const {
        const auto index = indices.find(dynamic_cast<const void*>(original));
        return index == indices.end() ? original : Detail::As<T>(components[index->second]);
    }
};

}  // namespace Engine
