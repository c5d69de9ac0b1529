#pragma once

#include "animation/Animatable.h"
#include "engine/scene/Component.h"

namespace Qarn {

class Card;

// The picture of a spell in menus: what it looks like in a battle, again and again.
class SpellUiView final : public Engine::Component {
public:
    // Shows nothing and returns false if the spell has no preview.
    bool Init(const Card& card);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SceneObject> animationRoot_;
    Qarn::Animatable animatable_;
};

}  // namespace Qarn
