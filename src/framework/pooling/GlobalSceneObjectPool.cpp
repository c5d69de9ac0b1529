#include "framework/pooling/GlobalSceneObjectPool.h"

#include <stdexcept>

namespace Brimwick::ObjectPooling {

ENGINE_COMPONENT(GlobalSceneObjectPool);

namespace {

// Stands on each object that was handed out, and says where it goes back to.
struct Borrowed final : Engine::Component {
    ObjectPoolTemplate* from = nullptr;
};

}  // namespace

ObjectPoolTemplate& GlobalSceneObjectPool::GetPool(const Engine::Template& original) {
    const auto [pool, isNew] = pools_.try_emplace(original.Path(), original, Object());
    if (isNew) pool->second.Init(20, 999, false);
    return pool->second;
}

Engine::SceneObject& GlobalSceneObjectPool::Get(const Engine::Template& original) {
    ObjectPoolTemplate& pool = GetPool(original);
    Engine::SceneObject& object = *pool.Get();
    auto* borrowed = object.Get<Borrowed>();
    if (!borrowed) borrowed = &object.Add<Borrowed>();
    borrowed->from = &pool;
    return object;
}

void GlobalSceneObjectPool::Return(Engine::SceneObject& object) {
    auto* borrowed = object.Get<Borrowed>();
    if (borrowed && borrowed->from) std::exchange(borrowed->from, nullptr)->Return(&object);
}

Engine::SceneObject& GetPooled(const Engine::Template& original, Engine::SceneObject* parent) {
    auto* pool = GlobalSceneObjectPool::Instance();
    if (!pool) throw std::logic_error("no scene has a GlobalSceneObjectPool");
    Engine::SceneObject& object = pool->Get(original);
    if (parent) object.SetParent(parent, Engine::Keep::Local);
    return object;
}

void ReturnPooled(Engine::SceneObject& object) {
    if (auto* pool = GlobalSceneObjectPool::Instance()) pool->Return(object);
}

void ReturnPooledAll(const Engine::Template& original) {
    if (auto* pool = GlobalSceneObjectPool::Instance()) pool->ReturnAll(original);
}

}  // namespace Brimwick::ObjectPooling
