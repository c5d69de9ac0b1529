#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class Label;
class TransformGesture;
}  // namespace Engine

namespace Qarn {

// Component that shows the frame rate to developers, in a small panel that can be dragged.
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
    float updateSlugginessFactor_ = 0.99f;  // weight of the previous value in the moving average
    float fps_ = 0;
};

}  // namespace Qarn
