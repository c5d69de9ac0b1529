#pragma once

#include <stdexcept>
#include <typeinfo>

#include "engine/base/TypeName.h"

namespace Engine {

// Base class for engine systems of which each app has one object. T::Instance() returns it.
template <class T>
class AppState {
public:
    AppState(const AppState&) = delete;
    AppState& operator=(const AppState&) = delete;

    static bool Exists() { return instance_ != nullptr; }
    static T& Instance() {
        if (!instance_) [[unlikely]]
            ThrowMissing();
        return static_cast<T&>(*instance_);
    }

protected:
    AppState() { instance_ = this; }
    ~AppState() {
        if (instance_ == this) instance_ = nullptr;
    }

private:
    [[noreturn]] static void ThrowMissing() {
        throw std::logic_error("there is no " + TypeName(typeid(T)) + "; it exists only while an app does");
    }

    static inline AppState* instance_ = nullptr;  // the latest one, if there are several
};

}  // namespace Engine
