/*
 * Shows a campaign as a flag at its place on the island, with its stars or a lock. Draw has to
 * come before a tap and before IsUnlockedAndUnseen, as both use the campaign that it stores. It
 * can be called again with another campaign, so it sets each part for both cases.
 */
#include "screens/campaigns/CampaignButton.h"

#include <fmt/format.h>

#include "config/LibCampaignsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/EngineExtensions.h"
#include "map/MapEvents.h"
#include "map/WorldMapData.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "ui/kit/ImageMaterialSetter.h"

namespace Qarn {

ENGINE_COMPONENT(CampaignButton);

static CampaignModeProgress& Progress() { return PlayerSave().GetCampaignModeProgress(); }

void CampaignButton::OnCreate() {
    // Reads the campaign at the time of the tap, so a reused button reports its present one.
    // Locked campaigns are reported too; the receiver decides what happens.
    Object().Require<Engine::Button>().Clicked.Add(
        this, [this] { GlobalNotifier::Instance().TriggerAndReport(CampaignButtonOnClickEvent(*campaign_)); });
}

void CampaignButton::Draw(const GameConfigs::LibCampaign& campaign) {
    constexpr float UnitsOfIslands = 2;  // in which the configuration gives the place
    // Only the address is kept, so the campaign has to live on in the configuration for as long as
    // the button shows it.
    campaign_ = &campaign;
    isLocked_ = Progress().IsCampaignLocked(campaign);
    // A place of (100, 50) in the configuration becomes (200, 100) here.
    Object().GetRectTransform().SetAnchoredPosition(campaign.at * UnitsOfIslands);

    auto& flag = Part<Engine::Image>("Flag");
    flag.SetSprite(Engine::Sprite::Find("map/" + campaign.standard));
    auto& material = flag.Object().Require<ImageMaterialSetter>();
    isLocked_ ? material.SetGreyShader() : material.SetDefaultShader();

    const CampaignProgress* progress = Progress().GetCampaignProgress(campaign.campaignId);
    // A campaign that was never played may have no progress yet and then shows 0 stars.
    const std::int32_t stars = progress ? progress->worldProgress.GetTotalStar() : 0;
    Part<Engine::Label>("Title").SetKey({campaign.campaignTitle});
    Part<Engine::Label>("StarCount/Number")
        .SetText(fmt::format("{} / {}", stars, WorldMapData::Get(campaign.file).GetMaxStars()));
    Part("StarCount").SetActive(!isLocked_);
    Part("Lock").SetActive(isLocked_);
    Part("New").SetActive(IsUnlockedAndUnseen());
}

bool CampaignButton::IsUnlockedAndUnseen() const { return BadgeUtils::IsNewCampaign(*campaign_); }

}  // namespace Qarn
