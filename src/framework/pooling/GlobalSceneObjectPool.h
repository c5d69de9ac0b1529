#pragma once

#include <string>
#include <unordered_map>

#include "framework/SceneSingleton.h"
#include "framework/pooling/ObjectPoolTemplate.h"

namespace Brimwick::ObjectPooling {

// The scene's object pools, one for each template. A pool is created when an object of its template is first needed.
class GlobalSceneObjectPool final : public SceneSingleton<GlobalSceneObjectPool> {
public:
    ObjectPoolTemplate& GetPool(const Engine::Template& objectTemplate);

    Engine::SceneObject& Get(const Engine::Template& objectTemplate);
    // Does nothing if the object isn't in use from one of these pools.
    void Return(Engine::SceneObject& object);
    void ReturnAll(const Engine::Template& objectTemplate) { GetPool(objectTemplate).Reset(); }

private:
    std::unordered_map<std::string, ObjectPoolTemplate> pools_;  // by the template's path
};

// Shortcuts to the GlobalSceneObjectPool. GetPooled moves the object below the parent, if there is one, without
// changing its local position. It throws if no scene has the pool; the others then do nothing.
Engine::SceneObject& GetPooled(const Engine::Template& objectTemplate, Engine::SceneObject* parent = nullptr);
template <class T>
T& GetPooled(const Engine::TemplateOf<T>& objectTemplate, Engine::SceneObject* parent = nullptr) {
    return GetPooled(static_cast<const Engine::Template&>(objectTemplate), parent).template Require<T>();
}
void ReturnPooled(Engine::SceneObject& object);
void ReturnPooledAll(const Engine::Template& objectTemplate);

}  // namespace Brimwick::ObjectPooling
