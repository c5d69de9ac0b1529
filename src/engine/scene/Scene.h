#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/async/Promise.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/files/AssetFiles.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// A tree of objects, loaded from a file. Scenes::Load opens one.
class Scene final : public WeakTarget {
public:
    static constexpr AssetFiles Files{"scene", "scenes/", ".xml"};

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

// What happens to the other scenes when one is loaded.
enum class LoadMode {
    Single,    // unloads all other scenes first
    Additive,  // keeps the other scenes
};

// The loaded scenes. One of them is active: new objects without a parent become its roots.
class Scenes {
public:
    // Loads content/scenes/NAME.xml at the start of the next frame. Then, in this order: OnCreate and OnEnable of all
    // its components, the event Loaded, OnStart, and the promise resolves. It rejects if another load in the same frame
    // replaces the scene. What only the unloaded scenes have used is freed in the frame after it.
    //
    // A routine ends with its component, so a routine in a scene that is replaced never resumes after awaiting this.
    // Use Then instead, or await in a component that is kept across loads.
    static Promise<Ref<Scene>> Load(std::string name, LoadMode mode = LoadMode::Single);
    // Unloads at the end of this frame. Objects that are kept across loads stay.
    static Promise<> Unload(Scene& scene);

    static const std::vector<std::unique_ptr<Scene>>& All();
    static Scene* Find(std::string_view name);  // the last one loaded, if several have this name
    static Scene& Active();
    static void SetActive(Scene& scene);  // throws if the scene was unloaded

    // Keeps the object when other scenes are loaded. It becomes a root, unless a parent of it is kept already.
    static void KeepAcrossLoads(SceneObject& object);

    // The first such component of an active object, in any scene.
    template <class T>
    static T* FindComponent() {
        for (auto& scene : All()) {
            if (T* found = scene->Find<T>()) return found;
        }
        return nullptr;
    }

    static Event<Scene&, LoadMode>& Loaded();
    static Event<Scene&>& Unloaded();               // after its objects were destroyed
    static Event<Scene*, Scene&>& ActiveChanged();  // old scene, null if it was unloaded, and new scene

    struct State;
};

}  // namespace Engine
