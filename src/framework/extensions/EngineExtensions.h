#pragma once

#include <string_view>

#include "engine/scene/Scene.h"

namespace Brimwick::Extensions {

inline void AddChild(Engine::SceneObject& parent, Engine::SceneObject& child, Engine::Keep keep) {
    child.SetParent(&parent, keep);
}

// Destroys the children at the end of the frame, the last child first.
void DestroyChildren(Engine::SceneObject& parent);
void DestroyChildrenImmediate(Engine::SceneObject& parent);

// Sets the layer of the object and of all objects below it.
void SetLayerRecursively(Engine::SceneObject& object, int layer);

// Searches only the scene's root objects, not their children. Returns null if none has a T, which may be an interface.
template <class T>
T* GetFirstComponentInRootSceneObjects(const Engine::Scene& scene) {
    for (const auto& root : scene.Roots()) {
        if (T* found = root->Get<T>()) return found;
    }
    return nullptr;
}

// Destroys the referenced object, if there is one, and clears the reference.
void DestroySceneObject(Engine::Ref<Engine::SceneObject>& reference);
// Destroys the referenced object, if there is one, and sets the reference to a new, empty object.
void CreateEmptySceneObject(Engine::Ref<Engine::SceneObject>& reference, Engine::SceneObject& parent);

// Adds a component and calls `action` with it before its OnCreate, by making the object inactive meanwhile.
template <class T, class Action>
T& AddComponentWithDeactivate(Engine::SceneObject& object, Action&& action) {
    struct DeactivateSection {
        Engine::SceneObject& object;
        const bool wasActive = object.IsActiveSelf();
        ~DeactivateSection() { object.SetActive(wasActive); }
    } const section{object};
    object.SetActive(false);
    T& component = object.Add<T>();
    action(component);
    return component;
}

}  // namespace Brimwick::Extensions
