#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// The ring below the selected hero, or below the enemy that it would attack.
class UnitSelectedHighlight final : public Engine::Component {
public:
    static constexpr float HERO_END_SCALE_FACTOR = 1.25f;
    static constexpr float SCALE_DURATION = 0.2f;
    static constexpr float ENEMY_HIGHLIGHT_CONFIRM_DELAY = 0.5f;

    void ShowAsHeroHighlight(float effectScale, const Engine::Vec2& center);
    void ShowAsEnemyHighlight(float effectScale) { Show({0, 0}, effectScale); }
    // Hides the ring a moment later, because the hero was sent against the enemy.
    void ConfirmEnemySelectedHighlight();
    void Hide();

    void Fields(Engine::FieldReader& f) override;

private:
    void Show(const Engine::Vec2& position, float scale);

    Engine::Ref<Engine::SpriteRenderer> renderer_;
    float scale_ = 1;  // when it is fully shown
    Engine::Tween tween_;
};

}  // namespace Qarn
