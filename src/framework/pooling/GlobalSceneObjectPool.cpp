/*
 * Hands out pooled scene objects and takes them back. Get notes the pool in a PoolMember on the
 * object, and Return follows that pointer, so callers can give back an object without naming its
 * template. The free functions do the same through the singleton.
 */
#include "framework/pooling/GlobalSceneObjectPool.h"

#include <stdexcept>

namespace Brimwick::ObjectPooling {

ENGINE_COMPONENT(GlobalSceneObjectPool);

namespace {

// Component of a pooled object that says which pool it belongs to while it is in use.
struct PoolMember final : Engine::Component {
    ObjectPoolTemplate* usedFrom = nullptr;
};

}  // namespace

ObjectPoolTemplate& GlobalSceneObjectPool::GetPool(const Engine::Template& objectTemplate) {
    // An unordered_map doesn't move its elements when it grows, so the returned reference and the
    // pointers in PoolMember stay valid as pools are added.
    const auto [pool, isNew] = pools_.try_emplace(objectTemplate.Path(), objectTemplate, Object());
    if (isNew) pool->second.Init(20, 999, false);
    return pool->second;
}

Engine::SceneObject& GlobalSceneObjectPool::Get(const Engine::Template& objectTemplate) {
    ObjectPoolTemplate& pool = GetPool(objectTemplate);
    Engine::SceneObject& object = *pool.Get();
    auto* member = object.Get<PoolMember>();
    // An object that was in use before may already have the component, which is then pointed at
    // the pool again.
    if (!member) member = &object.Add<PoolMember>();
    member->usedFrom = &pool;
    return object;
}

void GlobalSceneObjectPool::Return(Engine::SceneObject& object) {
    auto* member = object.Get<PoolMember>();
    // The pointer is cleared before the pool takes the object, so returning it a second time does
    // nothing.
    if (member && member->usedFrom) std::exchange(member->usedFrom, nullptr)->Return(&object);
}

Engine::SceneObject& GetPooled(const Engine::Template& objectTemplate, Engine::SceneObject* parent) {
    auto* pool = GlobalSceneObjectPool::Instance();
    if (!pool) throw std::logic_error("no scene has a GlobalSceneObjectPool");
    Engine::SceneObject& object = pool->Get(objectTemplate);
    if (parent) object.SetParent(parent, Engine::Keep::Local);
    return object;
}

void ReturnPooled(Engine::SceneObject& object) {
    if (auto* pool = GlobalSceneObjectPool::Instance()) pool->Return(object);
}

void ReturnPooledAll(const Engine::Template& objectTemplate) {
    // ReturnAll goes through GetPool, so a template without a pool gets one here.
    if (auto* pool = GlobalSceneObjectPool::Instance()) pool->ReturnAll(objectTemplate);
}

}  // namespace Brimwick::ObjectPooling
