#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/async/Promise.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class Scene final : public WeakTarget {
public:
    explicit Scene(std::string name) : name_(std::move(name)) {}
    ~Scene() = default;

    const std::string& Name() const { return name_; }
    const ObjectList& Roots() const { return roots_; }

    template <class T>
    T* Find(Search search = Search::ActiveOnly) const {
        for (auto& root : roots_) {
            if (T* found = root->GetInChildren<T>(search)) return found;
        }
        return nullptr;
    }

private:
    friend class SceneObject;
    friend class Scenes;

    std::string name_;
    ObjectList roots_;
};

enum class LoadMode {
    Single,    // every other scene goes first
    Additive,  // the others stay
};

// The loaded scenes. There is always an active one, where objects without a parent go.
class Scenes {
public:
    // Loads content/scenes/NAME.xml at the start of the next frame. In this order: OnCreate and OnEnable of all its
    // components, the event Loaded, OnStart, and then whoever awaits the promise goes on. It rejects if a further load
    // in the same frame replaces the scene.
    //
    // Routines end with their component, so one in a scene that is replaced never comes back from awaiting this. Let
    // Then call what has to follow, or a component that is kept across loads await it.
    static Promise<Ref<Scene>> Load(std::string name, LoadMode mode = LoadMode::Single);
    // At the end of this frame. What is kept across loads stays.
    static Promise<> Unload(Scene& scene);

    static const std::vector<std::unique_ptr<Scene>>& All();
    static Scene* Find(std::string_view name);  // the one loaded last, if several have the name
    static Scene& Active();
    static void SetActive(Scene& scene);  // throws for one that is closed

    // The object survives the loading of scenes. It becomes a root, unless it lies below one that survives already.
    static void KeepAcrossLoads(SceneObject& object);

    // Among the active objects of all scenes.
    template <class T>
    static T* FindComponent() {
        for (auto& scene : All()) {
            if (T* found = scene->Find<T>()) return found;
        }
        return nullptr;
    }

    static Event<Scene&, LoadMode>& Loaded();
    static Event<Scene&>& Unloaded();               // its objects are gone already
    static Event<Scene*, Scene&>& ActiveChanged();  // from, if that still exists, and to

    struct State;
};

}  // namespace Engine
