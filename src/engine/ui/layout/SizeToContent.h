#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// Gives its object the size that its content wants. Written "auto" in templates: rect="top auto".
class SizeToContent final : public Component {
public:
    static constexpr bool NeedsRect = true;

    static void Set(SceneObject& object, bool width, bool height);

    bool Fits(int axis) const { return IsEnabled() && (axis == 0 ? width_ : height_); }

    void OnEnable() override;
    void OnDisable() override;
    void Fields(FieldReader& f) override;

private:
    bool width_ = false, height_ = false;
};

}  // namespace Engine
