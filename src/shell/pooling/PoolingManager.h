#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "engine/base/Event.h"
#include "framework/SceneSingleton.h"
#include "shell/pooling/PoolableObject.h"

namespace Qarn {

// So many copies of a template are made before anybody asks for them.
struct PrewarmConfigElement {
    Engine::TemplateOf<PoolableObject> original;
    int amount = 0;

    void Fields(Engine::FieldReader& f);
};

// Keeps objects that their users have done with, and hands them out again for the same template.
class PoolingManager final : public Brimwick::SceneSingleton<PoolingManager> {
public:
    // Objects that wait below a parent, inactive if need be. A screen may have a pool of its own, and leaves what is in
    // it to the manager when it closes.
    class Pool {
    public:
        using AddedHandler = Engine::Delegate<void(PoolableObject&)>;

        Pool(Engine::SceneObject& poolParent, bool inActivate, AddedHandler onAddedToPool = {})
            : poolParent_(&poolParent), inActivate_(inActivate), onAddedToPool_(std::move(onAddedToPool)) {}

    private:
        friend class PoolingManager;

        void DoRecycleObject(PoolableObject* instance);
        void AddUnusedInstance(PoolableObject& instance);
        // None if no copy of the template waits here.
        PoolableObject* TakeUnusedInstance(const Engine::Template& original);
        std::vector<Engine::Ref<PoolableObject>> GetAndResetObjects();

        Engine::Ref<Engine::SceneObject> poolParent_;
        bool inActivate_;
        AddedHandler onAddedToPool_;
        std::vector<Engine::Ref<PoolableObject>> unusedObjects_;
    };

    static bool IsInstanceValid() { return Instance(); }

    // One that waits in the given pool or in the default one, placed as its template says, or else a new one. Without a
    // parent it is a root. Throws without a manager.
    template <class T>
    static T& GetPooledObject(const Engine::TemplateOf<T>& original, Engine::SceneObject* parent = nullptr,
                              Pool* pool = nullptr) {
        return GetAnyPooledObject(original, parent, pool).Object().template Require<T>();
    }

    // Into the given pool or the default one. Without a manager this and the next do nothing.
    static void RecycleObject(PoolableObject* instance, Pool* pool = nullptr);
    // Moves what waits there into the default pool.
    static void ResetPool(Pool& pool);

    void Fields(Engine::FieldReader& f) override;

private:
    void OnRegister() override { StartRoutine(Prewarm()); }
    Engine::Routine Prewarm();

    static PoolableObject& GetAnyPooledObject(const Engine::Template& original, Engine::SceneObject* parent,
                                              Pool* pool);
    static PoolableObject& InstantiateNewObject(const Engine::Template& original, Engine::SceneObject* parent);
    Pool& DefaultPool();

    Engine::Ref<Engine::SceneObject> unusedObjectsRoot;
    std::vector<PrewarmConfigElement> objectPoolPrewarmConfig;
    std::optional<Pool> defaultPool_;
};

}  // namespace Qarn
