#pragma once

#include <string>

#include "engine/templates/Template.h"
#include "map/CampaignDifficulty.h"
#include "map/InvasionId.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class MilestoneRewardGroupView;

struct CampaignMilestoneRewardsPopupConfig {
    std::string campaignId;  // the campaign that is open at first
    CampaignDifficulty difficulty;
};

struct InvasionMilestoneRewardsPopupConfig {
    InvasionId invasionId;
    InvasionGradeId selectedInvasionGradeId;
};

// Lists the milestones of all campaigns of a difficulty, or of an invasion's grades, with their rewards. One group is
// open at a time.
class MilestoneRewardsPopup final : public CustomClosablePopup {
public:
    void Init(const CampaignMilestoneRewardsPopupConfig& config);
    void Init(const InvasionMilestoneRewardsPopupConfig& config);

    // Scrolls to the open group.
    void Open() override;
    void Fields(Engine::FieldReader& f) override;

private:
    MilestoneRewardGroupView& AddGroup();
    // Opens a group, and closes it if it was open.
    void ShowMilestoneContents(MilestoneRewardGroupView& group);

    Engine::TemplateOf<MilestoneRewardGroupView> groupPrefab_;
    Engine::Ref<MilestoneRewardGroupView> openGroup_;
};

void OpenMilestoneRewardsPopup(const CampaignMilestoneRewardsPopupConfig& config);
void OpenMilestoneRewardsPopup(const InvasionMilestoneRewardsPopupConfig& config);

}  // namespace Qarn
