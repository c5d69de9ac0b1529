#pragma once

#include <string>

#include "ui/messages/TextMessagePopup.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {

struct RewardItemList;

// Hands over a reward for a great deed: two swords clash, and then the rewards appear.
class SwordsAnimationRewardPopup final : public RewardsPopup {
public:
    void Init(const UI::TextMessageConfig& texts, const RewardItemList& rewards);
    void Init(const UI::RawTextMessageConfig& texts, const RewardItemList& rewards);
    // Shows a picture behind the swords, such as the place that the player has reached. Does nothing if there is none.
    void SetPicture(const std::string& sprite);

    void OnCreate() override;
    void HandleEscKey() override { Close(); }

protected:
    void HandlePopupOpened() override;
    void FinishShowing() override;

private:
    void AddRewards(const RewardItemList& rewards);

    bool isSkipped_ = false;
};

// The texts say what the player has done. The rewards are in the save already.
SwordsAnimationRewardPopup& OpenSwordsAnimationRewardPopup(const UI::TextMessageConfig& texts,
                                                           const RewardItemList& rewards);
SwordsAnimationRewardPopup& OpenSwordsAnimationRewardPopup(const UI::RawTextMessageConfig& texts,
                                                           const RewardItemList& rewards);

}  // namespace Qarn
