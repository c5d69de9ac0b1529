#pragma once

#include <algorithm>
#include <cstdint>

#include "engine/base/OrderedMap.h"

namespace Brimwick {

// Amounts of resources by type, such as what a player owns or what something costs. Amounts may be negative and wrap
// around on overflow. A type stays in the collection, even with amount 0, until Clear.
template <class TKey>
class ResourcesCollection {
public:
    using Amounts = Engine::OrderedMap<TKey, std::int32_t>;

    void Add(const TKey& type, std::int32_t val) { holdersMap_.GetOrAdd(type) += val; }
    void Subtract(const TKey& type, std::int32_t val) { holdersMap_.GetOrAdd(type) -= val; }
    void Add(const ResourcesCollection& resources) {
        for (const auto& [type, val] : resources.holdersMap_) Add(type, val);
    }
    void Subtract(const ResourcesCollection& resources) {
        for (const auto& [type, val] : resources.holdersMap_) Subtract(type, val);
    }
    void Clear() { holdersMap_.Clear(); }

    bool IsEmpty() const { return holdersMap_.IsEmpty(); }
    int GetNumberOfResourcesTypes() const { return static_cast<int>(holdersMap_.Size()); }
    std::int32_t GetResource(const TKey& type) const {
        const std::int32_t* val = holdersMap_.Find(type);
        return val ? *val : 0;
    }
    Amounts GetValues() const { return holdersMap_; }

    friend ResourcesCollection operator+(ResourcesCollection r1, const ResourcesCollection& r2) {
        r1.Add(r2);
        return r1;
    }
    friend ResourcesCollection operator-(ResourcesCollection r1, const ResourcesCollection& r2) {
        r1.Subtract(r2);
        return r1;
    }

    // Returns whether r1 has enough of each resource to pay r2. Both a >= b and b >= a can be false.
    friend bool operator>=(const ResourcesCollection& r1, const ResourcesCollection& r2) {
        return std::all_of(r2.holdersMap_.begin(), r2.holdersMap_.end(),
                           [&](const auto& cost) { return r1.GetResource(cost.first) >= cost.second; });
    }
    friend bool operator<=(const ResourcesCollection& r1, const ResourcesCollection& r2) { return r2 >= r1; }

private:
    Amounts holdersMap_;
};

}  // namespace Brimwick
