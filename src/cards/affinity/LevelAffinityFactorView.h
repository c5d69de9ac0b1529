#pragma once

#include <memory>

#include "cards/affinity/AffinityDomain.h"
#include "engine/base/Color.h"
#include "engine/scene/Component.h"
#include "framework/presentation/SpriteProvider.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Qarn {

// A badge that shows how a level changes the damage of cards of one affinity.
class LevelAffinityFactorView final : public Engine::Component {
public:
    void Draw(AffinityDomain domain, float factor);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::Image> affinityImage_, arrowImage_;
    Engine::Ref<Engine::Label> affinityFactorText_;  // null in compact badges
    std::shared_ptr<const Brimwick::SpriteProvider> spriteSheet_;
    Engine::Color enhancedAffinityFactorColor_{0, 1, 0, 1}, weakenedAffinityFactorColor_{1, 0, 0, 1};
};

}  // namespace Qarn
