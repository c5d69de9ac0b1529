#pragma once

#include "engine/App.h"

namespace Brimwick {

// Base of a service of which there is one: made when it is first asked for, it lives until the app ends.
template <class T>
class Singleton {
public:
    static T& Instance() {
        if (!instance_) {
            instance_ = new T;
            Engine::App::AtEnd([] {
                delete instance_;  // whose destructor may still ask for it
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
