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

// A property of one object that a clip animates, such as the scale of an object or the colour of its image.
struct ClipTarget {
    void ApplyAt(float time) {
        if (handle.IsAlive()) apply(*this, time);
    }

    void* owner;  // the component or object that has the property
    WeakHandle handle;
    void (*apply)(ClipTarget& target, float time);
    const void* keys = nullptr;
    int currentKey = -1;  // index of the key whose value was applied last; -1 for a value between keys
};

// The keys of a property: values at certain times. `keys` is a vector of Key<T>; see ClipProperty.cpp.
struct ClipKeys {
    std::shared_ptr<const void> keys;
    float end;  // time of the last key
};

// A kind of property that clips can animate, with its name in files. They are listed in ClipProperty.cpp.
struct ClipProperty {
    std::string_view name;
    // Reads "0: 0.5, 0.3: 1", or an element for each key.
    ClipKeys (*readKeys)(const FieldData& data, Ease ease);
    // None if the object has no such property.
    std::optional<ClipTarget> (*find)(SceneObject& object);

    static std::span<const ClipProperty> All();
};

}  // namespace Engine
