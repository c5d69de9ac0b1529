#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/AppState.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Brings components to life, calls them each frame and lets them die. Only the engine itself uses it.
class Lifecycle : public AppState<Lifecycle> {
public:
    // So often, callbacks that destroy objects may lead to further ones before they count as endless.
    static constexpr int MostRounds = 100;

    // Creates, enables and disables whatever is due below objects that were changed.
    void Refresh(std::span<const std::unique_ptr<SceneObject>> roots);
    void Refresh(SceneObject& root);
    void Refresh(Component& component);
    // Tells whatever is enabled below an object that has another place in the tree.
    void NotifyMoved(SceneObject& root);

    void StartNew();
    void Update(float dt);
    void LateUpdate(float dt);

    void DestroyLater(SceneObject& object);
    void DestroyLater(Component& component);
    void DestroyNow(SceneObject& object);
    void DestroyNow(Component& component);
    // Destroys what was to go at the end of the frame and frees all that is gone.
    void DeleteDestroyed();

private:
    class Walk;

    // The running components that have a certain frame callback, in the order in which they were enabled.
    class CallList {
    public:
        explicit CallList(int Component::*slot) : slot_(slot) {}

        void Add(Component& component);
        void Remove(Component& component);
        // Those that are enabled meanwhile wait for the next frame.
        template <class Call>
        void ForEach(Call&& call);

    private:
        void CloseGaps();

        int Component::*slot_;
        std::vector<Component*> called_;
        int gaps_ = 0;
    };

    static void CollectComponents(SceneObject& object, std::vector<Component*>& all);
    static void Create(Component& component);
    void EnableOrDisable(Component& component);
    void End(Component& component);
    void EndTree(SceneObject& root);
    static void EndObjects(SceneObject& object);
    void DestroyDue();
    static void RequireNotRect(const Component& component);

    CallList updates_{&Component::updateSlot_};
    CallList lateUpdates_{&Component::lateUpdateSlot_};
    std::vector<Ref<Component>> toStart_;

    std::vector<Ref<SceneObject>> objectsToDestroy_;
    std::vector<Ref<Component>> componentsToDestroy_;
    // What is gone, though its own callbacks may still be running.
    std::vector<std::unique_ptr<SceneObject>> goneObjects_;
    std::vector<std::unique_ptr<Component>> goneComponents_;

    std::vector<std::vector<Component*>> spareWalks_;  // kept, because trees are refreshed all the time
};

}  // namespace Engine
