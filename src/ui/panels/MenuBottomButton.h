#pragma once

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "shell/GameStateId.h"

namespace Qarn {

// Component of a button at the lower edge of the lobby, which leads to another screen.
class MenuBottomButton final : public Engine::Component {
public:
    static constexpr float SLIDE_BASE_DURATION = 0.125f;

    GameStateId Screen() const { return screen_; }

    void Show(bool animate);
    // Returns how long it takes.
    float Hide(bool animate);
    // Shows what waits on the screen, with a single sign: how many things the player can do there, or that a card can
    // be upgraded. The number jumps when there are more than before. Buttons with a number pulse, except for the cards.
    void DrawSign(std::int32_t count, bool canUpgrade);

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::SceneObject& Button() const;
    float Slide(float y, bool animate, Engine::Ease ease);
    void SetPulsing(bool isPulsing);

    GameStateId screen_{};
    std::int32_t badgeCount_ = 0;
    Engine::Tween inOutTween_, pulse_;
};

}  // namespace Qarn
