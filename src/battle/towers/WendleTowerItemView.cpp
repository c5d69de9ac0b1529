/*
 * Sets up the animated figure of a tower item and lets it show the charge of a battery. Init has
 * to come first, because the other methods read the item through a plain pointer.
 */
#include "battle/towers/WendleTowerItemView.h"

#include <utility>

#include "engine/draw/RendererGroup.h"
#include "engine/scene/SceneObject.h"
#include "shell/utils/MathUtils.h"

namespace Qarn {

ENGINE_COMPONENT(WendleTowerItemView);

void WendleTowerItemView::Init(const std::string& scmlPath, const WendleTowerItem& item, int index) {
    item_ = &item;
    Object().SetLocalPosition({item.pos, 0});
    if (Object().HasRectTransform()) {
        animatable_.InitUiEntity(Object(), scmlPath, item.entityName);
    } else {
        animatable_.Init2DEntity(Object(), scmlPath, item.entityName);
        Object().Require<Engine::SortingGroup>().SetSortingOrder(index);
    }
    // The maps change the entity, so it has to be set up before them.
    for (const std::string& characterMap : item.cmaps) animatable_.ApplyCharacterMap(characterMap);
}

void WendleTowerItemView::UpgradeBatteryIndicator(float battery) {
    if (!item_->batteryLevelIndicator) return;
    const BatteryLevelIndicator& indicator = *item_->batteryLevelIndicator;
    // Keeps the old state to notice a change. If the charge enters the range, the begin animation
    // plays once in this call, and the next call within the range plays the on animation.
    const bool wasLit = std::exchange(isLit_, MathUtils::IsWithin(battery, indicator.minLevel, indicator.maxLevel));
    const std::string* animation = isLit_ ? &indicator.onAnimationName : &indicator.offAnimationName;
    const std::string& transition = isLit_ ? indicator.beginAnimationName : indicator.endAnimationName;
    if (isLit_ != wasLit && animatable_.HasAnimation(transition)) animation = &transition;

    animatable_.PlayAnimation(*animation, true);
    constexpr float DurationWithoutAnimation = 1;
    const float duration =
        animatable_.HasAnimation(*animation) ? animatable_.GetAnimationDuration(*animation) : DurationWithoutAnimation;
    // Ends the earlier wait, so that calls in quick succession raise the event once, after the
    // last of them.
    batteryTween_.Kill();
    batteryTween_ = Engine::Tween::Call(duration, this, [this] { BatteryAnimationCompleted(*this); });
}

}  // namespace Qarn
