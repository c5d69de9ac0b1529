#pragma once

#include "engine/scene/Scene.h"

namespace Brimwick {

// Base of a component of which there is one, and which survives the loading of scenes. A second one, made while the
// first still lives, goes at once.
template <class ChildType>
class SceneSingleton : public Engine::Component {
public:
    // None if no scene has an active one.
    static ChildType* Instance() {
        if (!instance_) instance_ = Engine::Scenes::FindComponent<ChildType>();
        return instance_.Get();
    }

    void OnCreate() final {
        if (Instance() != this) return DestroyNow(*this);
        Engine::Scenes::KeepAcrossLoads(Object());
        OnRegister();
    }
    void OnDestroy() final {
        if (instance_.Get() != this) return;
        OnUnregister();
        instance_ = nullptr;
    }

protected:
    // Take the place of OnCreate and OnDestroy, and aren't called for a second component: what it would undo belongs to
    // the first.
    virtual void OnRegister() {}
    virtual void OnUnregister() {}

private:
    static inline Engine::Ref<ChildType> instance_;
};

}  // namespace Brimwick
