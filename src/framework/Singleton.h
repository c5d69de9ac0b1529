#pragma once

#include "engine/App.h"

namespace Brimwick {

// Base class of a service that exists only once. It is created by the first call of Instance and destroyed when the app
// ends.
template <class T>
class Singleton {
public:
    static T& Instance() {
        if (!instance_) {
            instance_ = new T;
            Engine::App::AtEnd([] {
                delete instance_;  // before it is set to null, because the destructor may use Instance
                instance_ = nullptr;
            });
        }
        return *instance_;
    }

    Singleton(const Singleton&) = delete;
    Singleton& operator=(const Singleton&) = delete;

protected:
    Singleton() = default;
    ~Singleton() = default;

private:
    static inline T* instance_ = nullptr;
};

}  // namespace Brimwick
