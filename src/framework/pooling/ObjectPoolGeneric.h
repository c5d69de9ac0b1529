#pragma once

#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

namespace Brimwick::ObjectPooling {

// Base class of object pools, which reuse objects so that few are created while the game runs. T is a reference to an
// object: a std::shared_ptr, or an Engine::Ref to a scene object, which may be destroyed at any time.
template <class T>
class ObjectPoolGeneric {
public:
    virtual ~ObjectPoolGeneric() = default;

    // Creates the first objects, at least one. A pool of fixed size never has more than maxSize.
    void Init(int initialSize, int maxSize, bool fixedSize) {
        maxSize_ = maxSize;
        fixedSize_ = fixedSize;
        IncreasePoolSize(std::max(1, initialSize));
    }
    void IncreasePoolSize(int count) {
        for (int i = 0; i < count; ++i) pool_.push_back(CreateObject());
    }

    // Returns the free object that was returned last, or null if a pool of fixed size is exhausted.
    T Get() {
        if (pool_.empty()) Grow();
        if (pool_.empty()) return nullptr;
        T object = std::move(pool_.back());
        pool_.pop_back();
        if (object == nullptr) object = CreateObject();
        OnObjectGetPoped(object);
        pooledObjects_.push_back(object);
        return object;
    }

    void Return(T object) {
        const auto found = std::find(pooledObjects_.begin(), pooledObjects_.end(), object);
        if (object == nullptr || found == pooledObjects_.end()) throw std::invalid_argument("Object is not from pool");
        pooledObjects_.erase(found);
        AddFree(object);
    }
    // Returns all objects to the pool.
    void Reset() {
        for (const T& object : std::exchange(pooledObjects_, {})) AddFree(object);
    }

protected:
    virtual T CreateObject() = 0;
    virtual void OnObjectGetPoped(const T&) {}
    virtual void OnObjectGetReturned(const T&) {}

private:
    void Grow() {
        pool_.resize(std::erase(pooledObjects_, nullptr));  // Get replaces those that were destroyed
        if (!pool_.empty()) return;
        const int used = static_cast<int>(pooledObjects_.size());
        const int additional = used * 8 / 5;
        IncreasePoolSize(fixedSize_ ? std::min(maxSize_ - used, additional) : additional);
    }

    void AddFree(const T& object) {
        if (object != nullptr) OnObjectGetReturned(object);
        pool_.push_back(object);
    }

    int maxSize_ = 10;
    bool fixedSize_ = false;
    std::vector<T> pool_;           // the free objects; Get replaces those that were destroyed
    std::vector<T> pooledObjects_;  // the objects in use
};

}  // namespace Brimwick::ObjectPooling
