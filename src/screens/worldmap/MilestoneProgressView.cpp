/*
 * Fills the board's title, reward, bar and number from a goal.
 */
#include "screens/worldmap/MilestoneProgressView.h"

#include "engine/base/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

ENGINE_COMPONENT(MilestoneProgressView);

void MilestoneProgressView::Init(const MapGoal& goal) {
    Part<Engine::Label>("Title").SetKey({goal.title.textKey}, goal.title.textArgs);
    Part<ResourceItemView>("Reward").Init(goal.reward, {.isShowAmount = true});
    Part<Engine::Image>("Progress/Fill").SetFillAmount(goal.progress);
    // A goal without a text of its own shows its progress as a percentage. The progress goes from
    // 0 to 1, so 0.4 fills two fifths of the bar and gives 40.
    const Brimwick::LocTextConfig text = goal.progressText.value_or(
        Brimwick::LocTextConfig{"UI_ATTRIBUTES_PERCENT", {Engine::Format("{0:0}", goal.progress * 100)}});
    Part<Engine::Label>("Progress/Number").SetKey({text.textKey}, text.textArgs);
}

}  // namespace Qarn
