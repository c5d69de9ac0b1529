/*
 * Shows the milestones of one campaign or invasion grade with their rewards and the player's
 * progress. Both forms of Init store pointers to the rewards, the map and the save, and fill in
 * the header. Open reads them to build the lines, so Init must have run before, and Close destroys
 * the lines again. The percentages are worked out anew each time the group opens.
 */
#include "screens/worldmap/MilestoneRewardGroupView.h"

#include <algorithm>
#include <string>

#include "config/LibCampaignsData.h"
#include "config/LibInvasionsData.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/LocalizationManager.h"
#include "map/WorldMapData.h"
#include "map/WorldMapPathFindingMechanism.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Image, Engine::Label, Engine::SceneObject;

ENGINE_COMPONENT(MilestoneRewardGroupView);

void MilestoneRewardGroupView::OnCreate() {
    // The view only passes the click on with itself as the argument. Whoever listens decides what
    // to open or close.
    Part<Engine::Button>("Header").Clicked.Add(this, [this] { Clicked(*this); });
}

void MilestoneRewardGroupView::Init(const GameConfigs::LibCampaign& campaign) {
    // These point into the configuration, which must outlive the view.
    milestones_ = &campaign.milestones;
    rewardPerfect_ = &campaign.rewardPerfect;
    map_ = &WorldMapData::Get(campaign.file);
    const CampaignProgress* progress = PlayerSave().GetCampaignModeProgress().GetCampaignProgress(campaign.campaignId);
    // Without an entry in the save the pointer stays null, and each line then shows 0 percent.
    if (progress) progress_ = &progress->worldProgress;
    ShowHeader("map/" + campaign.rewardsLayerCategoryIcon, campaign.campaignTitle);
}

void MilestoneRewardGroupView::Init(const GameConfigs::LibInvasion& invasion,
                                    const GameConfigs::LibInvasionGrade& grade) {
    milestones_ = &grade.milestones;
    rewardPerfect_ = &grade.rewardPerfect;
    map_ = &WorldMapData::Get(grade.worldFilePath);
    InvasionProgress* progress = PlayerSave().GetInvasionsProgress().GetInvasionProgress(invasion);
    // Progress may be missing at two levels: for the whole invasion, or just for this grade.
    const InvasionGradeProgress* played = progress ? progress->GetGradeProgress(grade.id) : nullptr;
    if (played) progress_ = &played->worldProgress;
    ShowHeader("ui/" + invasion.rewardsLayerIcon, grade.titleKey);
}

void MilestoneRewardGroupView::ShowHeader(const std::string& icon, const std::string& nameKey) {
    Part<Image>("Icon").SetSprite(Engine::Sprite::Find(icon));
    Part<Label>("Name").SetKey({nameKey});
}

// It adds lines without removing old ones, so Close must come between two calls, or the lines
// would appear twice.
void MilestoneRewardGroupView::Open() {
    Part("Lit").SetActive(true);
    for (std::size_t i = 0; i < milestones_->size(); ++i) {
        const GameConfigs::LibCampaignMilestone& milestone = (*milestones_)[i];
        const float progress = ProgressTo(i);
        const std::string percent = Engine::Format("{0:0}", progress * 100);
        const Engine::Markup title = LocalizationManager::Instance().Translate(milestone.title);
        // The last milestone has a text without a number. The others are counted from 1.
        const Brimwick::LocTextConfig text =
            i + 1 == milestones_->size()
                ? Brimwick::LocTextConfig{"UI_MILESTONE_FINAL_ACT_PROGRESS", {title, percent}}
                : Brimwick::LocTextConfig{"UI_MILESTONE_ACT_PROGRESS", {i + 1, title, percent}};
        // The picture is found by the title's key in lower case, not by its translation, so it is
        // the same in all languages.
        AddLine("landmarks/" + Engine::ToLower(milestone.title), text, milestone.rewardItemList, progress);
    }
    // The bonus line counts stars instead of the way along the map: 30 of 120 stars give 0.25,
    // shown as 25. The lower limit of 1 avoids a division by zero on a map without stars.
    const float stars =
        progress_ ? static_cast<float>(progress_->GetTotalStar()) / static_cast<float>(std::max(map_->GetMaxStars(), 1))
                  : 0;
    AddLine("ui/star", {"UI_MILESTONE_BONUS_PROGRESS", {Engine::Format("{0:0}", stars * 100)}}, *rewardPerfect_, stars);
}

void MilestoneRewardGroupView::Close() {
    Part("Lit").SetActive(false);
    Brimwick::Extensions::DestroyChildrenImmediate(Part("Lines"));
}

// Measures only the stretch that belongs to this milestone: from the milestone before it, or from
// the root of the map for the first one. Each line can thus go from 0 to 1 by itself. A negative
// ratio counts as 0.
float MilestoneRewardGroupView::ProgressTo(std::size_t milestone) const {
    if (!progress_) return 0;
    const bool isFirst = milestone == 0;
    const std::int32_t start = isFirst ? map_->RootMapNodeTag() : (*milestones_)[milestone - 1].mapNode;
    return std::max(0.0f, WorldMapPathFindingMechanism::CalculateMilestoneProgressRatio(
                              *map_, *progress_, start, (*milestones_)[milestone].mapNode, !isFirst));
}

void MilestoneRewardGroupView::AddLine(const std::string& picture, const Brimwick::LocTextConfig& text,
                                       const RewardItemList& rewards, float progress) {
    const SceneObject& line = Instantiate(linePrefab_, &Part("Lines"));
    line.Part<Image>("Picture").SetSprite(Engine::Sprite::Find(picture));
    line.Part<Label>("Text").SetKey({text.textKey}, text.textArgs);
    for (const RewardItem& reward : rewards) {
        const SceneObject& item = Instantiate(rewardPrefab_, &line.Part("Rewards"));
        item.Part<ResourceItemView>("Item").Init(
            reward, {.isShowAmount = true, .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
        // The comparison is exact. 119 of 120 stars leave the rewards without a tick, while 120 of
        // 120 divide to exactly 1.
        item.Part("Tick").SetActive(progress == 1);
    }
}

void MilestoneRewardGroupView::Fields(Engine::FieldReader& f) {
    f("linePrefab", linePrefab_)("rewardPrefab", rewardPrefab_);
}

}  // namespace Qarn
