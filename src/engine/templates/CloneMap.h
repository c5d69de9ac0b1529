#pragma once

#include <cstddef>
#include <unordered_map>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Engine {

// Maps the objects and components of a template to those of the copy that is being created.
struct CloneMap {
    // Indices into the lists below, by the address of the original.
    const std::unordered_map<const void*, std::size_t>& indices;
    std::vector<SceneObject*> objects;
    std::vector<Component*> components;

    // Returns the copy, or the object itself if it isn't part of the template.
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
