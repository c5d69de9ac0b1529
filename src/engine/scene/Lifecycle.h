#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/AppState.h"
#include "engine/TimeState.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Creates, enables, updates and destroys components. For the engine's own use only.
class Lifecycle : public AppState<Lifecycle> {
public:
    // How many times in a row callbacks may create or destroy further objects during destruction, before it counts as
    // an endless loop.
    static constexpr int MaxRounds = 100;

    // Calls OnCreate, OnEnable and OnDisable where they are due after objects were added, activated or deactivated.
    void Refresh(std::span<const std::unique_ptr<SceneObject>> roots);
    void Refresh(SceneObject& root);
    void Refresh(Component& component);
    // Calls BaseOnMoved of all enabled components in a tree that was moved.
    void NotifyMoved(SceneObject& root);

    void StartNew();
    void Update(const Time::State& time);
    void LateUpdate(const Time::State& time);

    void DestroyLater(SceneObject& object);
    void DestroyLater(Component& component);
    void DestroyNow(SceneObject& object);
    void DestroyNow(Component& component);
    // Destroys all that waits for the end of the frame, and frees the memory of all destroyed objects.
    void DeleteDestroyed();

private:
    class ComponentSnapshot;

    // The enabled components that have a certain frame callback, in the order in which they were enabled.
    class CallList {
    public:
        explicit CallList(int Component::* slot) : slot_(slot) {}

        void Add(Component& component);
        void Remove(Component& component);
        // Components that are enabled during the call are called from the next frame on.
        template <class Call>
        void ForEach(Call&& call);

    private:
        void CloseGaps();

        int Component::* slot_;
        std::vector<Component*> components_;
        int gaps_ = 0;  // number of null pointers in components_
    };

    static void CollectComponents(SceneObject& object, std::vector<Component*>& all);
    static void Create(Component& component);
    void EnableOrDisable(Component& component);
    void End(Component& component);
    void EndTree(SceneObject& root);
    static void EndObjects(SceneObject& object);
    void DestroyPending();
    static void RequireNotRect(const Component& component);

    CallList updates_{&Component::updateSlot_};
    CallList lateUpdates_{&Component::lateUpdateSlot_};
    std::vector<Ref<Component>> toStart_;

    std::vector<Ref<SceneObject>> objectsToDestroy_;
    std::vector<Ref<Component>> componentsToDestroy_;
    // Destroyed, but not freed before the end of the frame, because their own callbacks may still be running.
    std::vector<std::unique_ptr<SceneObject>> destroyedObjects_;
    std::vector<std::unique_ptr<Component>> destroyedComponents_;

    std::vector<std::vector<Component*>> spareSnapshots_;  // reused, to avoid allocations
};

}  // namespace Engine
