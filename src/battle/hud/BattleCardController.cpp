/*
 * Draws one battle card by comparing the card's state with what was last shown. Init binds the
 * card and fills in the fixed texts, then UpdateTick polls casts, frost, mana and cooldown, and
 * starts animations only where a value has changed. Activate, Deactivate and Refuse come from
 * outside the tick and touch only the glow, the height and the flash. Once the last cast is gone
 * the controller stops updating for good, but its object stays in the bar.
 */
#include "battle/hud/BattleCardController.h"

#include <fmt/format.h>

#include <algorithm>

#include "battle/deck/BattleCard.h"
#include "cards/Card.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "shell/utils/TweenHelper.h"
#include "ui/cards/CardView.h"

namespace Qarn {

using Engine::Color, Engine::Ease, Engine::RectTransform, Engine::SceneObject, Engine::Tween, Engine::Vec3;

ENGINE_COMPONENT(BattleCardController);

namespace {

constexpr float ActiveHeight = 44;  // of a card that the player holds, above the others
constexpr float MoveDuration = 0.15f;

}  // namespace

void BattleCardController::Init(const BattleCard& battleCard) {
    // Only the address is kept, so the battle card has to outlive this component or the next Init.
    battleCard_ = &battleCard;
    cardView_->Init(battleCard.GetCard(), CardView::ViewOption::Battle);
    cardView_->Object().SetName(battleCard.GetCard().CardDescriptor().LogName());  // for scripts
    castingCostBannerLabel_->SetText(fmt::format("{}", battleCard.GetCard().TypeObject().CastingCost()));
    ShowCasts();
}

void BattleCardController::ShowCasts() {
    shownCasts_ = battleCard_->RemainingCasts();
    castsBadge_->SetActive(shownCasts_ > 0);
    castsLabel_->SetText(fmt::format("{}", shownCasts_));
}

void BattleCardController::UpdateTick(std::int32_t mana, bool isHastened) {
    if (isUsedUp_) return;
    const Card& card = battleCard_->GetCard();
    if (battleCard_->RemainingCasts() != shownCasts_) {
        // The last cast ends the tick here, so the shade and the flash no longer change while the
        // body fades.
        if (battleCard_->RemainingCasts() == 0) return LeaveEmptyPlace();
        ShowCasts();
    }
    if (battleCard_->Frozen() != isFrozen_) ShowFreeze(!isFrozen_);

    const std::int32_t cost = card.TypeObject().CastingCost();
    const bool hasMana = mana >= cost;
    const float cooldown = battleCard_->RemainingCooldown();
    // With a cost of 5 and 3 mana, 0.4 is missing. If 2 of 8 seconds of cooldown are left as well,
    // that gives 0.25, and the larger part, 0.4, is shaded. A locked card is shaded whole.
    const float missingMana = hasMana ? 0 : 1 - static_cast<float>(mana) / static_cast<float>(cost);
    const bool isLocked = battleCard_->IsLocked();
    shade_->SetFillAmount(isLocked ? 1 : std::max(missingMana, cooldown > 0 ? cooldown / card.GetCooldown() : 0));
    // The hastened colour appears only if the cooldown is all that the mana doesn't explain; a
    // card short of mana keeps the normal shade.
    shade_->SetColor(isHastened && cooldown > 0 && hasMana ? hastenedShadeColor_ : shadeColor_);
    castingCostBannerLabel_->SetColor(hasMana ? Color{1, 1, 1, 1} : shortOfManaColor_);
    const bool isReady = hasMana && cooldown <= 0 && !isLocked;
    // Frost is left out of isReady_, and IsReady adds it. A card that becomes ready under the ice
    // therefore plays no flash, not even when it thaws. As isReady_ starts as true, a card that is
    // ready on its first tick doesn't flash either.
    if (isReady == isReady_) return;
    isReady_ = isReady;
    shade_->Object().SetActive(!isReady);
    if (isReady && !isFrozen_) cardFlashAnimator_->Play("Ready");
}

void BattleCardController::Activate() {
    cardView_->SetGlow(true);
    MoveTo(ActiveHeight);
}

void BattleCardController::Deactivate() {
    cardView_->SetGlow(false);
    MoveTo(0);
}

void BattleCardController::MoveTo(float height) {
    // Without this, a quick lift and drop would leave two tweens pulling at the same position.
    moving_.Kill();
    moving_ = Tween::AxisTo<1>(*body_, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, height,
                               MoveDuration)
                  .SetEase(Ease::OutBack);
}

void BattleCardController::Refuse() { cardFlashAnimator_->Play("Refuse"); }

void BattleCardController::ShowFreeze(bool frozen) {
    isFrozen_ = frozen;
    // If the card freezes again during a thaw, the old tween would go on fading the ice and hide
    // it at its end. The scale is set back to 1 below because a thaw enlarges the ice.
    frozenAnimation_.Kill();
    SceneObject& ice = frozenCardImage_->Object();
    if (frozen) {
        ice.SetActive(true);
        ice.SetLocalScale(Vec3(1));
        frozenAnimation_ = TweenHelper::FadeIn(*frozenCardImage_, 0, FROZEN_LOCK_FADE_DURATION);
        return;
    }
    frozenAnimation_ =
        TweenHelper::ScaleFadeOut(*frozenCardImage_, 0, FROZEN_UNLOCK_TWEEN_DURATION, FROZEN_UNLOCK_SCALE)
            .OnComplete({this, [&ice] { ice.SetActive(false); }});
}

void BattleCardController::LeaveEmptyPlace() {
    constexpr float Duration = 0.15f, Scale = 0.5f;
    // Set before the fade begins, so that CardAt already skips the card while it is still visible.
    isUsedUp_ = true;
    emptyPlace_->SetActive(!battleCard_->GetCard().GetUnitType());  // a hero's icon takes the place
    TweenHelper::ScaleFadeOut(*bodyGroup_, 0, Duration, Scale).OnComplete({this, [this] {
                                                                               bodyGroup_->Object().SetActive(false);
                                                                           }});
}

void BattleCardController::Fields(Engine::FieldReader& f) {
    f("cardView", cardView_)("body", body_)("shade", shade_)("emptyPlace", emptyPlace_);
    f("frozenCardImage", frozenCardImage_)("cardFlashAnimator", cardFlashAnimator_)("castsLabel", castsLabel_)(
        "castsBadge", castsBadge_);
    f("castingCostBannerLabel", castingCostBannerLabel_)("bodyGroup", bodyGroup_);
    f("shortOfManaColor", shortOfManaColor_)("shadeColor", shadeColor_)("hastenedShadeColor", hastenedShadeColor_);
}

}  // namespace Qarn
