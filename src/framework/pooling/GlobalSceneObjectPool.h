#pragma once

#include <string>
#include <unordered_map>

#include "framework/SceneSingleton.h"
#include "framework/pooling/ObjectPoolTemplate.h"

namespace Brimwick::ObjectPooling {

// A pool for each template, made when the template is first asked for.
class GlobalSceneObjectPool final : public SceneSingleton<GlobalSceneObjectPool> {
public:
    ObjectPoolTemplate& GetPool(const Engine::Template& original);

    Engine::SceneObject& Get(const Engine::Template& original);
    // An object that was never handed out here is left alone.
    void Return(Engine::SceneObject& object);
    void ReturnAll(const Engine::Template& original) { GetPool(original).Reset(); }

private:
    std::unordered_map<std::string, ObjectPoolTemplate> pools_;  // by the template's path
};

// The same in short. The object goes below the parent, if there is one, and keeps its local place.
Engine::SceneObject& GetPooled(const Engine::Template& original, Engine::SceneObject* parent = nullptr);
template <class T>
T& GetPooled(const Engine::TemplateOf<T>& original, Engine::SceneObject* parent = nullptr) {
    return GetPooled(static_cast<const Engine::Template&>(original), parent).template Require<T>();
}
// Without a pool in the scenes these do nothing.
void ReturnPooled(Engine::SceneObject& object);
void ReturnPooledAll(const Engine::Template& original);

}  // namespace Brimwick::ObjectPooling
