/*
 * Keeps pairs of hash and item pointer; the caller's `isItem` tells apart keys whose hashes are
 * equal.
 */
#include "engine/base/OrderedMap.h"

#include <algorithm>

namespace Engine {

void HashIndex::Add(std::size_t hash, void* item) { items_.emplace(hash, item); }

// Compares addresses, since other items may have the same hash. The pair must have been added
// before, because erase needs an existing entry.
void HashIndex::Remove(std::size_t hash, const void* item) {
    const auto [first, last] = items_.equal_range(hash);
    items_.erase(std::find_if(first, last, [item](const auto& entry) { return entry.second == item; }));
}

// Items with the same hash are neighbours.
void* HashIndex::Find(std::size_t hash, IsItem isItem, const void* key) const {
    for (auto entry = items_.find(hash); entry != items_.end() && entry->first == hash; ++entry) {
        if (isItem(entry->second, key)) return entry->second;
    }
    return nullptr;
}

}  // namespace Engine
