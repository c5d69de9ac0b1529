#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class Label;
class TransformGesture;
}  // namespace Engine

namespace Qarn {

// A small window for developers, which tells how many frames a second has and can be dragged out of the way.
class FramesPerSecondCounter final : public Engine::Component {
public:
    static constexpr bool NeedsRect = true;

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void Drag(Engine::TransformGesture& gesture);

    Engine::Ref<Engine::Label> label_;
    bool updateColor_ = true;
    bool allowDrag_ = true;
    int nbDecimal_ = 1;
    float updateSlugginessFactor_ = 0.99f;  // how much of the old value stays in each frame
    float fps_ = 0;
};

}  // namespace Qarn
