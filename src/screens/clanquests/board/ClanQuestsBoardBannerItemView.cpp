/*
 * Draws the reward at the end of a row with either the sign that it can be taken or the progress
 * so far. Init may be called again whenever the row changes, as it sets every part anew. Claiming
 * is left to whoever listens to Clicked.
 */
#include "screens/clanquests/board/ClanQuestsBoardBannerItemView.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "shell/utils/TweenHelper.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

ENGINE_COMPONENT(ClanQuestsBoardBannerItemView);

void ClanQuestsBoardBannerItemView::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [this] { Clicked(); });
}

void ClanQuestsBoardBannerItemView::Init(const ClanQuestsSetupRow& row, const ClanQuestsEvaluation::Row& state,
                                         bool isUnableToParticipate) {
    Part("Reward").SetActive(row.reward != nullptr);
    if (row.reward) Part<ResourceItemView>("Reward").Init(*row.reward, {.isShowAmount = true});
    // Who can't take part sees the progress even if the row is complete.
    const bool canClaim = state.CanClaim() && !isUnableToParticipate;
    const auto complete = std::ranges::count_if(state.slots, &ClanQuestsEvaluation::Slot::complete);
    // With 3 of 5 slots complete, this reads "3 / 5".
    Part<Engine::Label>("Number").SetText(fmt::format("{} / {}", complete, state.slots.size()));
    Part("Number").SetActive(!canClaim);
    Part("Take").SetActive(canClaim);
    Part("Tick").SetActive(state.claimed);
    // A throb that is stopped halfway leaves its scale behind, so the scale goes back to 1 before
    // a new one starts.
    rewardTween_.Kill();
    Engine::SceneObject& pulse = Part("Pulse");
    pulse.SetLocalScale(Engine::Vec3(1));
    if (canClaim) rewardTween_ = TweenHelper::ThrobInfinite(pulse, 0);
}

}  // namespace Qarn
