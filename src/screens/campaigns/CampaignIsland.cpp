/*
 * Shows one island with a flag for each of its campaigns at the chosen difficulty. Buttons are
 * created when they are first needed and then reused, so DrawCampaigns can be called at each
 * change of difficulty.
 */
#include "screens/campaigns/CampaignIsland.h"

#include <algorithm>

#include "config/LibCampaignsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"
#include "framework/extensions/EngineExtensions.h"
#include "screens/campaigns/CampaignButton.h"

namespace Qarn {

ENGINE_COMPONENT(CampaignIsland);

void CampaignIsland::Init(const GameConfigs::LibCampaignIsland& island) {
    Part<Engine::Image>("Land").SetSprite(Engine::Sprite::Find("islands/" + island.islandSpriteName));
}

void CampaignIsland::DrawCampaigns(const std::vector<const GameConfigs::LibCampaign*>& campaigns) {
    Engine::SceneObject& parent = Part("Campaigns");
    // The list grows but does not shrink. After 3 campaigns, a call with 2 redraws the first two
    // buttons and hides the third.
    while (campaignButtons_.size() < campaigns.size()) {
        campaignButtons_.emplace_back(&Instantiate(campaignButtonPrefab_, &parent));
    }
    for (std::size_t i = 0; i < campaignButtons_.size(); ++i) {
        campaignButtons_[i]->Object().SetActive(i < campaigns.size());
        if (i < campaigns.size()) campaignButtons_[i]->Draw(*campaigns[i]);
    }
    Part("ComingSoon").SetActive(campaigns.empty());
}

bool CampaignIsland::HasUnseenCampaign() const {
    return std::ranges::any_of(campaignButtons_, [](const Engine::Ref<CampaignButton>& button) {
        // A hidden button still holds the campaign of an earlier call, which must not count.
        return button->Object().IsActiveSelf() && button->IsUnlockedAndUnseen();
    });
}

void CampaignIsland::Fields(Engine::FieldReader& f) { f("campaignButtonPrefab", campaignButtonPrefab_); }

}  // namespace Qarn
