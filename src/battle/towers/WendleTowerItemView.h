#pragma once

#include <string>

#include "animation/Animatable.h"
#include "combat/towers/TowerItems.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// Component that shows an animated figure of a tower, in the battle or in the UI.
class WendleTowerItemView final : public Engine::Component {
public:
    // Raised when the figure has shown the charge of the battery for a while, and can show it again.
    Engine::Event<WendleTowerItemView&> BatteryAnimationCompleted;

    // Figures with a higher index are in front. The item has to exist as long as the view.
    void Init(const std::string& scmlPath, const WendleTowerItem& item, int index);
    const WendleTowerItem& Item() const { return *item_; }
    Qarn::Animatable& Animatable() { return animatable_; }

    void PlayIdleAnimation() { animatable_.PlayAnimation(item_->idleAnimationName, true); }
    void QueueIdleAnimation() { animatable_.QueueAnimation(item_->idleAnimationName, true); }
    void PlayFireAnimation() { animatable_.PlayAnimation(item_->fireAnimationName, false); }
    bool IsNotPlayingFireAnimation() const { return animatable_.GetCurrentAnimationName() != item_->fireAnimationName; }

    // Shows whether the charge is between the two levels of the item's indicator, if it has one.
    void UpgradeBatteryIndicator(float battery);

private:
    const WendleTowerItem* item_ = nullptr;
    Qarn::Animatable animatable_;
    bool isLit_ = false;  // the battery indicator
    Engine::Tween batteryTween_;
};

}  // namespace Qarn
