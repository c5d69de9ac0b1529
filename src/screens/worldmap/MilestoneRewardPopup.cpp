#include "screens/worldmap/MilestoneRewardPopup.h"

#include "levels/locations/BattleLocation.h"
#include "ui/rewards/ItemViewDetailPopup.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

void OpenMilestoneRewardPopup(const BattleLocation& location) {
    switch (location.Type()) {
        default:
            if (const auto goal = location.NextGoal()) OpenItemViewDetailPopup(goal->reward, LookOf(goal->reward));
    }
}

}  // namespace Qarn
