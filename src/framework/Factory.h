#pragma once

#include <concepts>
#include <memory>

#include "engine/base/OrderedMap.h"

namespace Brimwick {

// Makes objects of the class that a key stands for. Data names the kind; the object then reads the rest itself.
template <class KeyType, class ClassType>
class Factory {
    using Creators = Engine::OrderedMap<KeyType, std::unique_ptr<ClassType> (*)()>;

public:
    // A key can stand for one class only.
    template <std::derived_from<ClassType> T>
    void RegisterType(typename Creators::KeyView key) {
        creators_.Add(key, []() -> std::unique_ptr<ClassType> { return std::make_unique<T>(); });
    }

    // None if no class has the key.
    std::unique_ptr<ClassType> Create(typename Creators::KeyView key) const {
        const auto* create = creators_.Find(key);
        return create ? (*create)() : nullptr;
    }

private:
    Creators creators_;
};

}  // namespace Brimwick
