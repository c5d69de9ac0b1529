#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class RectTransform;
}

namespace Qarn {

// Component that leaves only one object of the UI touchable: four dark areas cover everything around it.
class UITouchBlocker final : public Engine::Component {
public:
    void SetTouchableArea(const Engine::SceneObject& touchableArea);

    void OnUpdate(float dt) override;

private:
    Engine::Ref<const Engine::RectTransform> touchableArea_;
};

}  // namespace Qarn
