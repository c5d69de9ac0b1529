#pragma once

#include "engine/base/Vectors.h"
#include "engine/scene/Component.h"

namespace Qarn {

// Component that makes an object pop up and fall, like the things that fly out of a chest.
class BurstingItem final : public Engine::Component {
public:
    void Boom();
    void OnUpdate(float dt) override;

private:
    Engine::Vec2 velocity_{0, 0};
    bool isFlying_ = false;
};

}  // namespace Qarn
