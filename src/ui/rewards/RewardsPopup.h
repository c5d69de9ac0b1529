#pragma once

#include <vector>

#include "engine/tween/Tween.h"
#include "ui/popups/CustomClosablePopup.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

class RewardCardView;
struct RewardItem;

// Base class of popups that hand over rewards, with the frame ui/frames/Rewards. The rewards appear one after the
// other, and then the button that closes the popup. A tap beside them ends the waiting. When the popup closes, gold,
// gems and energy fly to their bars.
class RewardsPopup : public CustomClosablePopup {
public:
    void OnCreate() override;
    void Open() override;
    void Close() override;
    // Only the button closes the popup.
    void HandleEscKey() override { FinishShowing(); }
    void SetClaimButtonTextKey(const char* key);

protected:
    static constexpr float DELAY_BETWEEN_REWARD = 0.25f;  // in seconds

    // Adds a reward, which appears with ShowRewards. Returns the view of a card, and null for other rewards.
    RewardCardView* AddReward(const RewardItem& reward,
                              ResourceItemInteractionType interaction = ResourceItemInteractionType::DETAILED_POPUP);
    void RemoveRewards();
    // Lets the rewards and the button appear.
    void ShowRewards(float longestInterval = DELAY_BETWEEN_REWARD);
    // Lets them go again, and then calls the function.
    void HideRewards(Callback next);
    virtual void FinishShowing();
    virtual void HandleClaimButton() { Close(); }
    // Called when a reward appears, with null if it isn't a card.
    virtual void PlaySoundOf(const RewardCardView* card) const;

    void HandlePopupOpened() override;
    void HandlePopupClosed() override;
    void HandleBackgroundCloseButton() override { FinishShowing(); }

private:
    // Makes rows of equal length, which fit on the screen.
    void Arrange();
    void HandleShown(const Engine::SceneObject& reward) const;

    Engine::Tween showing_;
    bool isFinishing_ = false;
    bool hasFrozenBars_ = false;  // and has to thaw them
};

}  // namespace Qarn
