/*
 * Hands out objects made from templates and takes them back for reuse. A request looks in the
 * given pool, then in the default pool, and creates a new object if both have none. A recycled
 * object is reset, listed as unused and moved under the pool's parent. The template stored at
 * creation decides which requests an object can serve, and isUnused_ keeps it from being listed
 * twice.
 */
#include "shell/pooling/PoolingManager.h"

#include <algorithm>
#include <stdexcept>

#include "engine/templates/FieldReader.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;
using Engine::Keep;
using Engine::RectTransform;
using Engine::Ref;
using Engine::SceneObject;
using Engine::Template;

ENGINE_COMPONENT(PoolingManager);

namespace {

void ResetTransform(SceneObject& object, const SceneObject& prototype) {
    object.SetLocalRotation(prototype.LocalRotation());
    object.SetLocalScale(prototype.LocalScale());
    if (object.HasRectTransform()) {
        const RectTransform defaultRect;  // a layout may have added a RectTransform to an object without one
        const RectTransform& rect = prototype.HasRectTransform() ? prototype.GetRectTransform() : defaultRect;
        object.GetRectTransform().SetPivot(rect.Pivot());
        object.GetRectTransform().SetAnchors(rect.AnchorMin(), rect.AnchorMax());
        object.GetRectTransform().SetSizeDelta(rect.SizeDelta());
        object.GetRectTransform().SetAnchoredPosition(rect.AnchoredPosition());
    }
    // Comes after the rect is reset, so that the prototype's position is what remains. A prototype
    // with a RectTransform has its place restored by the anchored position instead.
    if (!prototype.HasRectTransform()) object.SetLocalPosition(prototype.LocalPosition());
}

}  // namespace

void PoolingManager::Pool::DoRecycleObject(PoolableObject* instance) {
    if (!instance) return Logging::LogWarning("Trying to destroy pooled null object.");
    Logging::Assert(bool(instance->UsedTemplate()), "Trying to recycle non pooled object.");
    instance->ResetToPool();
    AddUnusedInstance(*instance);
    instance->Object().SetParent(poolParent_.Get(), Keep::Local);
    onAddedToPool_(*instance);
}

void PoolingManager::Pool::AddUnusedInstance(PoolableObject& instance) {
    // Sets the flag and tests its old value in one step. A second entry for the same object could
    // hand it to two users.
    if (std::exchange(instance.isUnused_, true)) {
        return Logging::LogError("This object has already been pooled.", instance.Object());
    }
    std::erase(unusedObjects_, nullptr);  // removes destroyed objects
    unusedObjects_.push_back(&instance);
    if (inActivate_) instance.Object().SetActive(false);
}

PoolableObject* PoolingManager::Pool::TakeUnusedInstance(const Template& objectTemplate) {
    const auto found = std::ranges::find_if(unusedObjects_, [&](const Ref<PoolableObject>& unused) {
        // The list may hold objects destroyed since it was last tidied, so these are skipped.
        return unused && unused->UsedTemplate() == objectTemplate && !unused->Object().IsDestroyed();
    });
    if (found == unusedObjects_.end()) return nullptr;
    // Fetched before the erase, which makes the iterator invalid.
    PoolableObject* const instance = found->Get();
    unusedObjects_.erase(found);
    instance->isUnused_ = false;
    return instance;
}

std::vector<Ref<PoolableObject>> PoolingManager::Pool::GetAndResetObjects() {
    std::erase(unusedObjects_, nullptr);
    // Without this, AddUnusedInstance would refuse the objects as already pooled when ResetPool
    // recycles them.
    for (const auto& unused : unusedObjects_) unused->isUnused_ = false;
    return std::exchange(unusedObjects_, {});
}

PoolableObject& PoolingManager::GetAnyPooledObject(const Template& objectTemplate, SceneObject* parent, Pool* pool) {
    PoolingManager* const manager = Instance();
    if (!manager) throw std::logic_error("no scene has a PoolingManager");
    PoolableObject* instance = pool ? pool->TakeUnusedInstance(objectTemplate) : nullptr;
    if (!instance) instance = manager->DefaultPool().TakeUnusedInstance(objectTemplate);
    if (!instance) return InstantiateNewObject(objectTemplate, parent);

    SceneObject& object = instance->Object();
    object.SetParent(parent, Keep::Local);
    // Needed because a pool may have deactivated the object when it came in.
    object.SetActive(true);
    ResetTransform(object, objectTemplate.Prototype());
    return *instance;
}

PoolableObject& PoolingManager::InstantiateNewObject(const Template& objectTemplate, SceneObject* parent) {
    auto& instance = Instantiate(objectTemplate, parent).Require<PoolableObject>();
    // Marks the object as pooled: TakeUnusedInstance compares this template, and ResetToPool logs
    // an error if it's empty.
    instance.usedTemplate_ = objectTemplate;
    return instance;
}

void PoolingManager::RecycleObject(PoolableObject* instance, Pool* pool) {
    // Does nothing if there is no manager; the object then stays where it is.
    if (PoolingManager* manager = Instance()) (pool ? *pool : manager->DefaultPool()).DoRecycleObject(instance);
}

void PoolingManager::ResetPool(Pool& pool) {
    if (!IsInstanceValid()) return;
    // Walks a list already taken out of the pool, so recycling can't alter it on the way.
    // ResetToPool runs again for objects that were reset when they first came in.
    for (const auto& unused : pool.GetAndResetObjects()) RecycleObject(unused.Get());
}

// Created on first use, because other components may need it before OnRegister.
PoolingManager::Pool& PoolingManager::DefaultPool() {
    if (!defaultPool_) defaultPool_.emplace(*unusedObjectsRoot_, true);
    return *defaultPool_;
}

// Creates one object in each frame, so that the first screens don't stutter.
Engine::Routine PoolingManager::Prewarm() {
    // Waits 15 frames before the first object. With amounts of 3 and 2, the last one is created
    // after 20 waits.
    for (int frame = 0; frame < 15; ++frame) co_await Engine::EndOfFrame();
    for (const auto& [objectTemplate, amount] : objectPoolPrewarmConfig_) {
        for (int i = 0; i < amount; ++i) {
            co_await Engine::EndOfFrame();
            // Goes straight to the list, without ResetToPool, because a new object has nothing to
            // reset and already has the right parent.
            DefaultPool().AddUnusedInstance(InstantiateNewObject(objectTemplate, unusedObjectsRoot_.Get()));
        }
    }
}

void PrewarmConfigElement::Fields(Engine::FieldReader& f) { f("template", objectTemplate)("amount", amount); }

void PoolingManager::Fields(Engine::FieldReader& f) {
    f("unusedObjectsRoot", unusedObjectsRoot_)("objectPoolPrewarmConfig", objectPoolPrewarmConfig_);
}

}  // namespace Qarn
