#pragma once

#include <vector>

#include "engine/templates/Template.h"

namespace Qarn {

class CampaignButton;
namespace GameConfigs {
struct LibCampaign;
struct LibCampaignIsland;
}  // namespace GameConfigs

// A page of the screen on which players choose a campaign.
class CampaignIsland final : public Engine::Component {
public:
    void Init(const GameConfigs::LibCampaignIsland& island);
    // Shows these campaigns. Without any, it says that they are still to come.
    void DrawCampaigns(const std::vector<const GameConfigs::LibCampaign*>& campaigns);
    // Whether there is a campaign that the player could go to, but never has.
    bool HasUnseenCampaign() const;

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::TemplateOf<CampaignButton> campaignButtonPrefab_;
    std::vector<Engine::Ref<CampaignButton>> campaignButtons_;
};

}  // namespace Qarn
