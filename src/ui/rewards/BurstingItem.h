#pragma once

#include "cards/rewards/RewardItem.h"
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

// Lets a few pieces of each reward fly up from a point of the world. They become children of the object.
void BurstInto(const RewardItemList& rewards, Engine::SceneObject& parent, const Engine::Vec3& position);

}  // namespace Qarn
