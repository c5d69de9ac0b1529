#pragma once

#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

namespace Brimwick::ObjectPooling {

// Hands objects out and takes them back, so that few have to be made while the game runs. T refers to an object: it is
// a std::shared_ptr, or an Engine::Ref to something of the scene, which may be destroyed wherever it is.
template <class T>
class ObjectPoolGeneric {
public:
    virtual ~ObjectPoolGeneric() = default;

    // Makes the first objects, at least one. A pool of fixed size never has more than maxSize.
    void Init(int initialSize, int maxSize, bool fixedSize) {
        maxSize_ = maxSize;
        fixedSize_ = fixedSize;
        IncreasePoolSize(std::max(1, initialSize));
    }
    void IncreasePoolSize(int count) {
        for (int i = 0; i < count; ++i) pool_.push_back(CreateObject());
    }

    // The object that came back last; none if there is none left.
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
        TakeBack(object);
    }
    // Takes back all that is out.
    void Reset() {
        for (const T& object : std::exchange(pooledObjects_, {})) TakeBack(object);
    }

protected:
    virtual T CreateObject() = 0;
    virtual void OnObjectGetPoped(const T&) {}
    virtual void OnObjectGetReturned(const T&) {}

private:
    void Grow() {
        pool_.resize(std::erase(pooledObjects_, nullptr));  // what was destroyed isn't out any more
        if (!pool_.empty()) return;
        const int out = static_cast<int>(pooledObjects_.size());
        const int more = out * 8 / 5;
        IncreasePoolSize(fixedSize_ ? std::min(maxSize_ - out, more) : more);
    }

    void TakeBack(const T& object) {
        if (object != nullptr) OnObjectGetReturned(object);
        pool_.push_back(object);
    }

    int maxSize_ = 10;
    bool fixedSize_ = false;
    std::vector<T> pool_;           // the free ones; one that was destroyed is made anew when its turn comes
    std::vector<T> pooledObjects_;  // those that are out
};

}  // namespace Brimwick::ObjectPooling
