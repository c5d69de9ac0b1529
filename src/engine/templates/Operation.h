#pragma once

#include <string_view>

#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

namespace Engine {

struct CloneMap;
struct FieldData;

// A method of a component that a file names: onClick="LoadingOverlay.Close". Calling it does nothing once the component
// is destroyed.
class Operation {
public:
    using Method = void (Component::*)();

    Operation() = default;
    Operation(Component& owner, Method method) : owner_(&owner), method_(method) {}

    // Finds "LoadingOverlay.Close" in the object's components, or "Close" in the first one that has it. Empty if there
    // is none.
    static Operation Find(const SceneObject& object, std::string_view name);

    explicit operator bool() const { return bool(owner_); }
    void operator()() const {
        if (Component* owner = owner_.Get()) (owner->*method_)();
    }

private:
    friend void Relink(Operation& operation, const CloneMap& clones);

    Ref<Component> owner_;
    Method method_ = nullptr;
};

void ReadField(Operation& operation, const FieldData& data);

}  // namespace Engine
