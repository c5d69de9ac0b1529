#pragma once

#include "battle/hud/BattleOverlay.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// Component of a pulsing arrow in the UI that points at something the player doesn't see.
class EdgePointer final : public Engine::Component {
public:
    static constexpr float SCALE_MIN = 0.9f, SCALE_MAX = 1.1f, SCALE_ANIMATION_DURATION = 0.33f;

    void Show(const BattleOverlay::EdgeMark& mark);
    void Hide() const;

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SceneObject> container_, falsePivot_;
    Engine::Tween scaleSequence_;
};

}  // namespace Qarn
