#pragma once

#include <memory>
#include <vector>

#include "engine/base/OrderedMap.h"

namespace Qarn {

// Data of which somebody can get a copy to change. Its class decides what is copied and what both go on sharing.
template <class T>
class IDeepCloneable {
public:
    virtual ~IDeepCloneable() = default;
    virtual std::unique_ptr<T> DeepClone() const = 0;
};

// For what is held by pointers. Plain values are copied with their container.
class DeepCloneUtils {
public:
    // What stands in the list twice becomes two copies.
    template <class Pointer>
    static std::vector<Pointer> DeepCloneList(const std::vector<Pointer>& list) {
        std::vector<Pointer> copy;
        for (const Pointer& element : list) copy.push_back(element->DeepClone());
        return copy;
    }

    // The functions make the copy of a key and of a value. Throws if two keys become the same.
    template <class Key, class Value>
    static Engine::OrderedMap<Key, Value> DeepCloneDictionary(const Engine::OrderedMap<Key, Value>& map, auto cloneKey,
                                                              auto cloneValue) {
        Engine::OrderedMap<Key, Value> copy;
        for (const auto& [key, value] : map) copy.Add(cloneKey(key), cloneValue(value));
        return copy;
    }
};

}  // namespace Qarn
