#pragma once

#include "engine/scene/Scene.h"

namespace Brimwick {

// Base class of a component that exists only once and stays when other scenes are loaded. A second one is destroyed as
// soon as it is created.
template <class ChildType>
class SceneSingleton : public Engine::Component {
public:
    // Returns null if no scene has an active one.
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
    // Subclasses override these instead of OnCreate and OnDestroy. They aren't called for a second component, which
    // would otherwise undo the work of the first.
    virtual void OnRegister() {}
    virtual void OnUnregister() {}

private:
    static inline Engine::Ref<ChildType> instance_;
};

}  // namespace Brimwick
