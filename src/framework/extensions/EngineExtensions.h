#pragma once

#include "engine/scene/Scene.h"

namespace Brimwick::Extensions {

inline void AddChild(Engine::SceneObject& parent, Engine::SceneObject& child, Engine::Keep keep) {
    child.SetParent(&parent, keep);
}

// At the end of the frame, the last child first.
void DestroyChildren(Engine::SceneObject& parent);
void DestroyChildrenImmediate(Engine::SceneObject& parent);

// Of the object and all below it.
void SetLayerRecursively(Engine::SceneObject& object, int layer);

// Only the scene's roots are searched, not what is below them. None if none has a T, which may be an interface.
template <class T>
T* GetFirstComponentInRootSceneObjects(const Engine::Scene& scene) {
    for (const auto& root : scene.Roots()) {
        if (T* found = root->Get<T>()) return found;
    }
    return nullptr;
}

// Destroys what the reference holds, if there is something.
void DestroySceneObject(Engine::Ref<Engine::SceneObject>& reference);
// Puts a new, empty object in its place.
void CreateEmptySceneObject(Engine::Ref<Engine::SceneObject>& reference, Engine::SceneObject& parent);

// Sets a new component up before it is created: the object is inactive meanwhile.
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
