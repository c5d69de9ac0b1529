#pragma once

#include <string_view>

#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

namespace Engine {

struct CloneMap;
struct FieldData;

// A method of a component that was chosen by its name: onClick="LoadingOverlay.Close". Calling it does nothing once the
// component is gone.
class Operation {
public:
    using Method = void (Component::*)();

    Operation() = default;
    Operation(Component& owner, Method method) : owner_(&owner), method_(method) {}

    // Of the object's own components: "LoadingOverlay.Close", or "Close" of the first that has it. None if none has.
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
