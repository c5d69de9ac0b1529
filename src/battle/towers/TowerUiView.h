#pragma once

#include "battle/towers/BaseTowerView.h"

namespace Qarn {

// Component that shows a tower in the UI, in the size that it has on the battlefield.
class TowerUiView final : public BaseTowerView {
private:
    void ShowSprite(Engine::SceneObject& object, const Engine::Sprite& sprite, const Engine::Vec2& position,
                    bool isNight) override;
};

}  // namespace Qarn
