#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "engine/base/Event.h"
#include "framework/SceneSingleton.h"
#include "shell/pooling/PoolableObject.h"

namespace Qarn {

// A template, and how many objects of it are created in advance.
struct PrewarmConfigElement {
    Engine::TemplateOf<PoolableObject> objectTemplate;
    int amount = 0;

    void Fields(Engine::FieldReader& f);
};

// Component that reuses scene objects: it keeps those that are no longer needed, until an object of the same template
// is needed again.
class PoolingManager final : public Brimwick::SceneSingleton<PoolingManager> {
public:
    // A pool of unused objects, which are children of a parent object. A screen can have its own pool, and passes it to
    // ResetPool when it closes.
    class Pool {
    public:
        using AddedHandler = Engine::Delegate<void(PoolableObject&)>;

        Pool(Engine::SceneObject& poolParent, bool inActivate, AddedHandler onAddedToPool = {})
            : poolParent_(&poolParent), inActivate_(inActivate), onAddedToPool_(std::move(onAddedToPool)) {}

    private:
        friend class PoolingManager;

        void DoRecycleObject(PoolableObject* instance);
        void AddUnusedInstance(PoolableObject& instance);
        // Returns null if the pool has no object of the template.
        PoolableObject* TakeUnusedInstance(const Engine::Template& objectTemplate);
        std::vector<Engine::Ref<PoolableObject>> GetAndResetObjects();

        Engine::Ref<Engine::SceneObject> poolParent_;
        bool inActivate_;
        AddedHandler onAddedToPool_;
        std::vector<Engine::Ref<PoolableObject>> unusedObjects_;
    };

    static bool IsInstanceValid() { return Instance(); }

    // Returns an object from the given pool or the default pool, with the transform of its template, or a new one if
    // both have none. Without a parent it is a root object. Throws if no scene has a PoolingManager.
    template <class T>
    static T& GetPooledObject(const Engine::TemplateOf<T>& objectTemplate, Engine::SceneObject* parent = nullptr,
                              Pool* pool = nullptr) {
        return GetAnyPooledObject(objectTemplate, parent, pool).Object().template Require<T>();
    }

    // Returns an object to the given pool or the default one. This and ResetPool do nothing if no scene has a
    // PoolingManager.
    static void RecycleObject(PoolableObject* instance, Pool* pool = nullptr);
    // Moves the pool's unused objects to the default pool.
    static void ResetPool(Pool& pool);

    void Fields(Engine::FieldReader& f) override;

private:
    void OnRegister() override { StartRoutine(Prewarm()); }
    Engine::Routine Prewarm();

    static PoolableObject& GetAnyPooledObject(const Engine::Template& objectTemplate, Engine::SceneObject* parent,
                                              Pool* pool);
    static PoolableObject& InstantiateNewObject(const Engine::Template& objectTemplate, Engine::SceneObject* parent);
    Pool& DefaultPool();

    Engine::Ref<Engine::SceneObject> unusedObjectsRoot_;
    std::vector<PrewarmConfigElement> objectPoolPrewarmConfig_;
    std::optional<Pool> defaultPool_;
};

}  // namespace Qarn
