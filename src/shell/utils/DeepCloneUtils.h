#pragma once

#include <memory>
#include <vector>

#include "engine/base/OrderedMap.h"

namespace Qarn {

// Interface of data that can be copied, so that the copy can be changed. Each class decides which parts are copied and
// which are shared.
template <class T>
class IDeepCloneable {
public:
    virtual ~IDeepCloneable() = default;
    virtual std::unique_ptr<T> DeepClone() const = 0;
};

// Functions that copy collections of pointers to IDeepCloneable objects.
class DeepCloneUtils {
public:
    // An object that is in the list twice is copied twice.
    template <class Pointer>
    static std::vector<Pointer> DeepCloneList(const std::vector<Pointer>& list) {
        std::vector<Pointer> copy;
        for (const Pointer& element : list) copy.push_back(element->DeepClone());
        return copy;
    }

    // Copies keys and values with the given functions. Throws if two new keys are equal.
    template <class Key, class Value>
    static Engine::OrderedMap<Key, Value> DeepCloneDictionary(const Engine::OrderedMap<Key, Value>& map, auto cloneKey,
                                                              auto cloneValue) {
        Engine::OrderedMap<Key, Value> copy;
        for (const auto& [key, value] : map) copy.Add(cloneKey(key), cloneValue(value));
        return copy;
    }
};

}  // namespace Qarn
