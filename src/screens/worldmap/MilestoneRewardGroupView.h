#pragma once

#include <vector>

#include "cards/rewards/RewardItem.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/templates/Template.h"
#include "framework/localization/LocTextConfig.h"

namespace Qarn {

class WorldMapData;
class WorldProgress;
namespace GameConfigs {
struct LibCampaign;
struct LibCampaignMilestone;
struct LibInvasion;
struct LibInvasionGrade;
}  // namespace GameConfigs

// A campaign, or a grade of an invasion, in the list of milestones. While it is open, it shows them with their rewards.
class MilestoneRewardGroupView final : public Engine::Component {
public:
    Engine::Event<MilestoneRewardGroupView&> Clicked;

    void Init(const GameConfigs::LibCampaign& campaign);
    void Init(const GameConfigs::LibInvasion& invasion, const GameConfigs::LibInvasionGrade& grade);
    void Open();
    void Close();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void ShowHeader(const std::string& icon, const std::string& nameKey);
    // Adds a line with its rewards. They are ticked if the player has all of the progress, from 0 to 1.
    void AddLine(const std::string& picture, const Brimwick::LocTextConfig& text, const RewardItemList& rewards,
                 float progress);
    float ProgressTo(std::size_t milestone) const;

    // The progress is a part of the save. It isn't kept, because this view only lives as long as its popup.
    const std::vector<GameConfigs::LibCampaignMilestone>* milestones_ = nullptr;
    const RewardItemList* rewardPerfect_ = nullptr;
    const WorldMapData* map_ = nullptr;
    const WorldProgress* progress_ = nullptr;  // null if the player hasn't been there
    Engine::Template linePrefab_, rewardPrefab_;
};

}  // namespace Qarn
