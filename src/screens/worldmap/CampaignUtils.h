#pragma once

#include <memory>

namespace Qarn {

struct WorldMapGameStateData;
namespace GameConfigs {
struct LibCampaign;
}

// Leads to the maps of campaigns.
class CampaignUtils {
    using LibCampaign = GameConfigs::LibCampaign;

public:
    // Shows the map of a campaign.
    static void OpenCampaign(const LibCampaign& campaign);
    // Returns the campaign whose map the player has seen last, or the first one.
    static const LibCampaign& GetLastPlayedCampaign();
    // Returns the first campaign that is open, and where the player hasn't been yet. Null if there is none.
    static const LibCampaign* FindNewCampaign();
    // Returns what the map needs to show a campaign, and remembers that the player has been there.
    static std::shared_ptr<WorldMapGameStateData> Visit(const LibCampaign& campaign);
};

}  // namespace Qarn
