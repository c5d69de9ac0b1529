#pragma once

#include <concepts>
#include <memory>

#include "engine/base/OrderedMap.h"

namespace Brimwick {

// A table from keys to classes, which creates an object of the class with a given key. Data files name the kind of an
// object by such a key.
template <class KeyType, class ClassType>
class Factory {
    using Creators = Engine::OrderedMap<KeyType, std::unique_ptr<ClassType> (*)()>;

public:
    // Throws if the key is taken.
    template <std::derived_from<ClassType> T>
    void RegisterType(typename Creators::KeyView key) {
        creators_.Add(key, []() -> std::unique_ptr<ClassType> { return std::make_unique<T>(); });
    }

    // Returns null if no class has the key.
    std::unique_ptr<ClassType> Create(typename Creators::KeyView key) const {
        const auto* create = creators_.Find(key);
        return create ? (*create)() : nullptr;
    }

private:
    Creators creators_;
};

}  // namespace Brimwick
