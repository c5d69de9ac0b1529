#pragma once

#include "engine/draw/SpriteRenderer.h"

namespace Qarn {

// Component of the mark beside a tower that stands for one of its upgrades.
class TowerUpgradeIndicator final : public Engine::Component {
public:
    // Shows whether the player can pay for the next level.
    void SetAffordable(bool affordable) { renderer_->SetSprite(affordable ? enabledSprite_ : disabledSprite_); }

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SpriteRenderer> renderer_;
    Engine::Sprite enabledSprite_, disabledSprite_;
};

}  // namespace Qarn
