#pragma once

#include <memory>

#include "engine/App.h"
#include "engine/AppState.h"

namespace Brimwick {

// Base class of a service that exists only once. It is created by the first call of Instance and destroyed when the app
// ends.
template <class T>
class Singleton : public Engine::AppState<T> {
public:
    static T& Instance() {
        if (!Singleton::Exists()) Engine::App::Own(std::shared_ptr<T>(new T));
        return Engine::AppState<T>::Instance();
    }
};

}  // namespace Brimwick
