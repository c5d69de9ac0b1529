#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/presentation/SpriteProvider.h"

namespace Engine {
class Image;
}

namespace Qarn {

class Card;

// Component that shows the face of a card: its picture, and marks for its rarity, group and affinity.
class CardView final : public Engine::Component {
public:
    void Init(const Card& card);
    void SetGlow(bool on);

    void Fields(Engine::FieldReader& f) override;

private:
    std::shared_ptr<const Brimwick::SpriteProvider> cardSpriteSheet_;
    Engine::Ref<Engine::Image> cardImage_, cardFrameImage_, cardGroupImage_;
    Engine::Ref<Engine::Image> affinityIconImage_, affinityIconBaseImage_;
    std::vector<Engine::Ref<Engine::SceneObject>> cardStars_;
    Engine::Ref<Engine::SceneObject> cardGlow_;
};

}  // namespace Qarn
