/*
 * Supplies the pool's objects from a template and switches them on when they leave and off when
 * they come back. A new object is switched off at once, so it's in the same state as a returned
 * one.
 */
#pragma once

#include <utility>

#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "framework/pooling/ObjectPoolGeneric.h"

namespace Brimwick::ObjectPooling {

// A pool of instances of one template. Free ones are inactive children of a parent object.
class ObjectPoolTemplate final : public ObjectPoolGeneric<Engine::Ref<Engine::SceneObject>> {
public:
    ObjectPoolTemplate(Engine::Template objectTemplate, Engine::SceneObject& parent)
        : template_(std::move(objectTemplate)), parent_(parent) {}

protected:
    using Object = Engine::Ref<Engine::SceneObject>;

    Object CreateObject() override {
        Engine::SceneObject& object = Instantiate(template_, &parent_);
        object.SetActive(false);
        return &object;
    }
    void OnObjectGetPoped(const Object& object) override { object->SetActive(true); }
    void OnObjectGetReturned(const Object& object) override {
        object->SetActive(false);
        // The object may have been moved under another parent while in use, so it's put back under
        // the pool's.
        object->SetParent(&parent_, Engine::Keep::Local);
    }

private:
    Engine::Template template_;
    // Held by reference, so the parent must outlive the pool's use of it.
    Engine::SceneObject& parent_;
};

}  // namespace Brimwick::ObjectPooling
