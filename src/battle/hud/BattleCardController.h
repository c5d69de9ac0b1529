#pragma once

#include <cstdint>

#include "engine/clips/Animator.h"
#include "engine/tween/Tween.h"

namespace Engine {
class CanvasGroup;
class Image;
class Label;
class RectTransform;
}  // namespace Engine

namespace Qarn {

class BattleCard;
class CardView;

// Component that shows a card of the card bar: what it costs, how often it can still be played, and whether it can be
// played now.
class BattleCardController final : public Engine::Component {
public:
    static constexpr float FROZEN_LOCK_FADE_DURATION = 0.25f, FROZEN_UNLOCK_TWEEN_DURATION = 0.33f;
    static constexpr float FROZEN_UNLOCK_SCALE = 1.125f;

    void Init(const BattleCard& battleCard);
    const BattleCard& GetBattleCard() const { return *battleCard_; }
    // False once the last cast has been used.
    bool IsInBar() const { return !isUsedUp_; }
    // Whether the player could play it now.
    bool IsReady() const { return isReady_ && !isFrozen_ && !isUsedUp_; }

    // `isHastened` tells that a tower makes cards ready sooner.
    void UpdateTick(std::int32_t mana, bool isHastened);
    // Lifts the card out of the bar while the player holds it.
    void Activate();
    void Deactivate();
    // Shakes the card, because it can't be played.
    void Refuse();

    void Fields(Engine::FieldReader& f) override;

private:
    void ShowCasts();
    void ShowFreeze(bool frozen);
    // The other cards stay where the player's thumb knows them.
    void LeaveEmptyPlace();
    void MoveTo(float height);

    const BattleCard* battleCard_ = nullptr;
    Engine::Ref<CardView> cardView_;
    Engine::Ref<Engine::RectTransform> body_;  // what moves when the card is lifted
    Engine::Ref<Engine::SceneObject> castsBadge_, emptyPlace_;
    // The shade covers the part of the mana or of the cooldown that is missing.
    Engine::Ref<Engine::Image> shade_, frozenCardImage_;
    Engine::Ref<Engine::Animator> cardFlashAnimator_;
    Engine::Ref<Engine::Label> castsLabel_, castingCostBannerLabel_;
    Engine::Ref<Engine::CanvasGroup> bodyGroup_;
    Engine::Color shortOfManaColor_, shadeColor_, hastenedShadeColor_;

    std::int32_t shownCasts_ = 0;
    bool isReady_ = true, isFrozen_ = false, isUsedUp_ = false;
    Engine::Tween moving_, frozenAnimation_;
};

}  // namespace Qarn
