#pragma once

#include <utility>

#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "framework/pooling/ObjectPoolGeneric.h"

namespace Brimwick::ObjectPooling {

// Copies of one template. The free ones wait inactive below a parent.
class ObjectPoolTemplate final : public ObjectPoolGeneric<Engine::Ref<Engine::SceneObject>> {
public:
    ObjectPoolTemplate(Engine::Template original, Engine::SceneObject& parent)
        : template_(std::move(original)), ParentObj(parent) {}

protected:
    using Object = Engine::Ref<Engine::SceneObject>;

    Object CreateObject() override {
        Engine::SceneObject& object = Instantiate(template_, &ParentObj);
        object.SetActive(false);
        return &object;
    }
    void OnObjectGetPoped(const Object& object) override { object->SetActive(true); }
    void OnObjectGetReturned(const Object& object) override {
        object->SetActive(false);
        object->SetParent(&ParentObj, Engine::Keep::Local);
    }

private:
    Engine::Template template_;
    Engine::SceneObject& ParentObj;
};

}  // namespace Brimwick::ObjectPooling
