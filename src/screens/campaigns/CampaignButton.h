#pragma once

#include "engine/scene/Component.h"

namespace Qarn {

namespace GameConfigs {
struct LibCampaign;
}

// The flag of a campaign on its island. A tap raises a CampaignButtonOnClickEvent.
class CampaignButton final : public Engine::Component {
public:
    void Draw(const GameConfigs::LibCampaign& campaign);
    bool IsLocked() const { return isLocked_; }
    // Whether the player could go there, but never has.
    bool IsUnlockedAndUnseen() const;

    void OnCreate() override;

private:
    const GameConfigs::LibCampaign* campaign_ = nullptr;
    bool isLocked_ = true;
};

}  // namespace Qarn
