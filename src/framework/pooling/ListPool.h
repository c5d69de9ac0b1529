/*
 * Lends vectors from one static pool per element type: Get takes one out and reserves room, and
 * Release empties it and puts it back.
 */
#pragma once

#include <memory>
#include <vector>

#include "framework/pooling/ObjectPoolGeneric.h"

namespace Brimwick::ObjectPooling {

// A pool of temporary lists for the main thread, which saves their allocations.
template <class T>
class ListPool {
public:
    using List = std::shared_ptr<std::vector<T>>;

    static List Get(int preallocate = 10) {
        List list = s_ListPool.Get();
        list->reserve(preallocate);
        return list;
    }
    static void Release(const List& list) {
        if (!list) return;
        // Clearing keeps the capacity, so the next user gets an empty list that often needn't
        // allocate.
        list->clear();
        s_ListPool.Return(list);
    }

private:
    struct Pool : ObjectPoolGeneric<List> {
        // Init calls the virtual CreateObject, which already resolves to Pool's override in this
        // constructor. The size isn't fixed, so 100 is no limit.
        Pool() { this->Init(1, 100, false); }
        List CreateObject() override { return std::make_shared<std::vector<T>>(); }
    };

    static inline Pool s_ListPool;
};

}  // namespace Brimwick::ObjectPooling
