#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string_view>

#include "engine/base/Ref.h"
#include "engine/tween/Ease.h"

namespace Engine {

class SceneObject;
struct FieldData;

// Something that changes while a clip plays: the scale of an object, the colour of its image.
struct ClipTarget {
    void ShowAt(float time) {
        if (handle.Alive()) show(*this, time);
    }

    void* owner;
    WeakHandle handle;
    void (*show)(ClipTarget& target, float time);
    const void* keys = nullptr;
    int settled = -1;  // the key whose value it has and keeps for now
};

// The values of a property in the course of a clip.
struct ClipKeys {
    std::shared_ptr<const void> all;
    float end;  // the time of the last
};

// What clips can change, by the name that they use for it. Each has a line in ClipProperty.cpp.
struct ClipProperty {
    std::string_view name;
    // "0: 0.5, 0.3: 1", or an element for each key
    ClipKeys (*readKeys)(const FieldData& data, Ease ease);
    // None if the object has nothing with this property.
    std::optional<ClipTarget> (*find)(SceneObject& object);

    static std::span<const ClipProperty> All();
};

}  // namespace Engine
