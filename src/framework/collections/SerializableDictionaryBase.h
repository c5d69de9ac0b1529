#pragma once

#include <ranges>

#include "engine/base/OrderedMap.h"

namespace Brimwick::Collections {

// A map that components can have as a field in templates and scenes. Each component names its own:
//
//   struct CardRarityToggleDictionary : SerializableDictionaryBase<CardRarity, Ref<Toggle>> {};
//
// It is iterated in the order of the file.
template <class TKey, class TValue>
class SerializableDictionaryBase : public Engine::OrderedMap<TKey, TValue> {
public:
    using typename Engine::OrderedMap<TKey, TValue>::KeyView;

    // Throws if there is no such key.
    const TValue& operator[](KeyView key) const { return this->At(key); }
    bool ContainsKey(KeyView key) const { return this->Contains(key); }
    // Sets the value to TValue() if there is no such key.
    bool TryGetValue(KeyView key, TValue& value) const {
        const TValue* found = this->Find(key);
        value = found ? *found : TValue();
        return found;
    }

    int Count() const { return static_cast<int>(this->Size()); }
    auto Keys() const { return std::views::keys(*this); }
    auto Values() const { return std::views::values(*this); }
};

}  // namespace Brimwick::Collections
