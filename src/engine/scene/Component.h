#pragma once

#include <string_view>

#include "engine/async/Routine.h"
#include "engine/async/Waiter.h"
#include "engine/base/Ref.h"
#include "engine/scene/ComponentKind.h"

namespace Engine {

class FieldReader;
class SceneObject;

// A part of a scene object, which gives it looks or behaviour. The engine calls, in this order:
//   OnCreate once, when the object is first active in the hierarchy;
//   OnEnable; OnStart before the first frame; OnUpdate and OnLateUpdate each frame; OnDisable;
//   OnDestroy, only if OnCreate was called.
class Component : public WeakTarget {
public:
    // UI components set this to true: their objects get a RectTransform.
    static constexpr bool NeedsRect = false;

    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;
    virtual ~Component() = default;

    // Valid from OnCreate to OnDestroy.
    SceneObject& Object() const { return *object_; }
    // Finds objects below this one, and their components, by name: Part<Label>("Title"). See SceneObject::Part.
    SceneObject& Part(std::string_view path) const;
    template <class T>
    T& Part(std::string_view path) const;
    const ComponentKind& Kind() const { return *kind_; }

    bool IsEnabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return running_; }

    // Runs the routine up to its first co_await, and the rest in later frames. It is cancelled when the component is
    // destroyed.
    Ref<RoutineRun> StartRoutine(Routine routine);
    void StopRoutines() { RoutineRun::StopAll(routines_); }

    // Declares the fields that templates can set, and the operations that they can name.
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

    // For base classes in the engine, so that derived classes needn't call the base class from the callbacks above. The
    // first two are called before OnEnable and OnDisable. BaseOnMoved is called when the object or one of its parents
    // has got another parent or sibling index, if the component is enabled.
    virtual void BaseOnEnable() {}
    virtual void BaseOnDisable() {}
    virtual void BaseOnMoved() {}

    struct RoutineList : ListNode {};

    SceneObject* object_ = nullptr;
    const ComponentKind* kind_ = nullptr;
    RoutineList routines_;
    int updateSlot_ = -1;  // index into the list of components to update; -1 if it isn't there
    int lateUpdateSlot_ = -1;
    bool enabled_ = true;
    bool created_ = false;
    bool running_ = false;  // between OnEnable and OnDisable
    bool started_ = false;
    bool destroyed_ = false;  // Destroy was called; the component exists until the end of the frame
    bool ended_ = false;      // OnDestroy was called, or will be next
};

// Destroys the component at the end of this frame, or at once. Both may be called twice, and from the component's own
// callbacks.
void Destroy(Component& component);
void DestroyNow(Component& component);

}  // namespace Engine
