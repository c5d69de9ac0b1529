#include "screens/worldmap/MilestoneProgressView.h"

#include "engine/base/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "ui/rewards/ItemViewDetailPopup.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Brimwick::Extensions::RequireBelow;

ENGINE_COMPONENT(MilestoneProgressView);

void MilestoneProgressView::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [this] { OpenItemViewDetailPopup(reward_, LookOf(reward_)); });
}

void MilestoneProgressView::Init(const MapGoal& goal) {
    reward_ = goal.reward;
    RequireBelow(Object(), "Title").Require<Engine::Label>().SetKey({goal.title.textKey}, goal.title.textArgs);
    RequireBelow(Object(), "Reward")
        .Require<ResourceItemView>()
        .Init(goal.reward, {.isShowAmount = true, .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
    RequireBelow(Object(), "Progress/Fill").Require<Engine::Image>().SetFillAmount(goal.progress);
    RequireBelow(Object(), "Progress/Number")
        .Require<Engine::Label>()
        .SetKey({"UI_ATTRIBUTES_PERCENT"}, {Engine::Format("{0:0}", goal.progress * 100)});
}

}  // namespace Qarn
