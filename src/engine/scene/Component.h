#pragma once

#include "engine/async/Routine.h"
#include "engine/async/Waiter.h"
#include "engine/base/Ref.h"
#include "engine/scene/ComponentKind.h"

namespace Engine {

class FieldReader;
class SceneObject;

// A part of a scene object. It lives from OnCreate to OnDestroy:
//   OnCreate once, when its object is first active in the hierarchy; then OnEnable; OnStart before its first frame;
//   OnUpdate and OnLateUpdate each frame; OnDisable; OnDestroy, only if it was created.
class Component : public WeakTarget {
public:
    // A class that belongs to the UI says true, and the objects that get it get a rectangle.
    static constexpr bool NeedsRect = false;

    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;
    virtual ~Component() = default;

    // Set before OnCreate, and still readable in OnDestroy.
    SceneObject& Object() const { return *object_; }
    const ComponentKind& Kind() const { return *kind_; }

    bool IsEnabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return running_; }

    // One that starts when the component has ended gets no further than its first wait.
    Ref<RoutineRun> StartRoutine(Routine routine);
    void StopRoutines() { RoutineRun::StopAll(routines_); }

    // Says which fields data may set, and which operations it may name.
    virtual void Fields(FieldReader&) {}

    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnUpdate(float /*dt*/) {}
    virtual void OnLateUpdate(float /*dt*/) {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnAppPause(bool /*paused*/) {}
    virtual void OnAppFocus(bool /*focused*/) {}

protected:
    Component() = default;

private:
    friend class SceneObject;
    friend class Lifecycle;

    // For the engine's own base classes, so that what derives from them needn't call theirs from the callbacks above.
    // The first two come before OnEnable and OnDisable; the last when an enabled component's object, or one above it,
    // has got another parent or another place among its siblings.
    virtual void BaseOnEnable() {}
    virtual void BaseOnDisable() {}
    virtual void BaseOnMoved() {}

    struct RoutineRing : RingLink {};

    SceneObject* object_ = nullptr;
    const ComponentKind* kind_ = nullptr;
    RoutineRing routines_;
    int updateSlot_ = -1;  // its places in the lists of those that are called each frame
    int lateUpdateSlot_ = -1;
    bool enabled_ = true;
    bool created_ = false;
    bool running_ = false;  // between OnEnable and OnDisable
    bool started_ = false;
    bool destroyed_ = false;  // goes at the end of the frame
    bool ended_ = false;
};

// At the end of this frame, or at once. Either may be called twice, and from the component's own callback.
void Destroy(Component& component);
void DestroyNow(Component& component);

}  // namespace Engine
