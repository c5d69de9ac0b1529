#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Brings components to life, calls them each frame and lets them die. Only the engine itself uses it.
class Lifecycle {
public:
    // So often, callbacks that destroy objects may lead to further ones before they count as endless.
    static constexpr int MostRounds = 100;

    // Creates, enables and disables whatever is due below objects that were changed.
    static void Refresh(std::span<const std::unique_ptr<SceneObject>> roots);
    static void Refresh(SceneObject& root);
    static void Refresh(Component& component);
    // Tells whatever is enabled below an object that has another place in the tree.
    static void NotifyMoved(SceneObject& root);

    static void StartNew();
    static void Update(float dt);
    static void LateUpdate(float dt);

    static void DestroyLater(SceneObject& object);
    static void DestroyLater(Component& component);
    static void DestroyNow(SceneObject& object);
    static void DestroyNow(Component& component);
    // Destroys what was to go at the end of the frame and frees all that is gone.
    static void DeleteDestroyed();

private:
    class CallList;
    struct State;
    static State& The();

    class Walk;

    static void CollectComponents(SceneObject& object, std::vector<Component*>& all);
    static void Create(Component& component);
    static void EnableOrDisable(Component& component);
    static void End(Component& component);
    static void EndTree(SceneObject& root);
    static void EndObjects(SceneObject& object);
    static void DestroyDue();
    static void RequireNotRect(const Component& component);
};

}  // namespace Engine
