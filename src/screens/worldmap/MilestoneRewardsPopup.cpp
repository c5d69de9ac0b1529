/*
 * Fills a popup with one group per campaign of a difficulty, or per available grade of an
 * invasion, and keeps at most one group open. Either Init builds the groups through AddGroup and
 * then opens the chosen one with ShowMilestoneContents, the same method that a tap on a group
 * calls later. openGroup_ carries the result to Open, which scrolls there, so Init has to run
 * first.
 */
#include "screens/worldmap/MilestoneRewardsPopup.h"

#include <algorithm>

#include "config/LibCampaignsData.h"
#include "config/LibInvasionsData.h"
#include "config/LibraryManager.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/Layout.h"
#include "framework/Logging.h"
#include "screens/worldmap/MilestoneRewardGroupView.h"
#include "shell/Game.h"
#include "ui/PopupManager.h"

namespace Qarn {

using Brimwick::Logging;

ENGINE_COMPONENT(MilestoneRewardsPopup);

void MilestoneRewardsPopup::Init(const CampaignMilestoneRewardsPopupConfig& config) {
    Part<Engine::Label>("Title").SetKey({"UI_MAPSCENE_TITLE_CAMPAIGN_REWARDS"});
    MilestoneRewardGroupView* chosen = nullptr;
    const auto& campaigns = Configuration().CampaignsData();
    for (const GameConfigs::LibCampaign* campaign : campaigns.GetCampaignsWithDifficulty(config.difficulty)) {
        MilestoneRewardGroupView& group = AddGroup();
        group.Init(*campaign);
        if (campaign->campaignId == config.campaignId) chosen = &group;
    }
    // An unknown id leaves the list filled but its groups closed, and Open then doesn't scroll.
    if (!chosen) return Logging::LogErrorFormat("Failed to find campaignId {0} in campaigns Data", config.campaignId);
    ShowMilestoneContents(*chosen);
}

void MilestoneRewardsPopup::Init(const InvasionMilestoneRewardsPopupConfig& config) {
    const auto& invasions = Configuration().InvasionsData();
    const GameConfigs::LibInvasion* invasion = invasions.GetInvasion(config.invasionId);
    // Checked before the title and the groups are made, as both come from the invasion.
    if (!invasion) return Logging::LogErrorFormat("Unknown invasion id {0}", Engine::Enum::Describe(config.invasionId));
    Part<Engine::Label>("Title").SetKey({invasion->titleKey});
    MilestoneRewardGroupView* chosen = nullptr;
    for (const GameConfigs::LibInvasionGrade& grade : invasion->grades) {
        // Such a grade gets no group, so choosing it ends in the error below.
        if (!grade.available) continue;
        MilestoneRewardGroupView& group = AddGroup();
        group.Init(*invasion, grade);
        if (grade.id == config.selectedInvasionGradeId) chosen = &group;
    }
    if (!chosen) {
        return Logging::LogErrorFormat("Failed to scroll to {0}",
                                       Engine::Enum::Describe(config.selectedInvasionGradeId));
    }
    ShowMilestoneContents(*chosen);
}

MilestoneRewardGroupView& MilestoneRewardsPopup::AddGroup() {
    MilestoneRewardGroupView& group = Instantiate(groupPrefab_, &Part("Items"));
    group.Clicked.Add(this, &MilestoneRewardsPopup::ShowMilestoneContents);
    return group;
}

void MilestoneRewardsPopup::ShowMilestoneContents(MilestoneRewardGroupView& group) {
    // Has to be read before openGroup_ changes: with A open, a tap on B closes A and opens B,
    // while a tap on A just closes A.
    const bool wasOpen = openGroup_.Get() == &group;
    if (openGroup_) openGroup_->Close();
    openGroup_ = wasOpen ? nullptr : &group;
    if (!wasOpen) group.Open();
}

void MilestoneRewardsPopup::Open() {
    CustomClosablePopup::Open();
    if (!openGroup_) return;
    auto& list = Part<Engine::ScrollView>("List");
    // The bounds read below must already count the new groups and the open one.
    Engine::Layout::ArrangeNow(Object());
    const float range = list.Content().Size().y - list.Viewport().Size().y;
    const float top = list.Content().WorldBounds().max.y - openGroup_->Object().GetRectTransform().WorldBounds().max.y;
    // Position 1 is the top and 0 the end. With a range of 400 and a group that begins 300 below
    // the top, the position is 1 - 0.75 = 0.25. A list that fits has no range to divide by.
    if (range > 0) list.SetPosition({0, 1 - std::clamp(top / range, 0.0f, 1.0f)});
}

void MilestoneRewardsPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f("groupPrefab", groupPrefab_);
}

void OpenMilestoneRewardsPopup(const CampaignMilestoneRewardsPopupConfig& config) {
    UI::OpenPopup<MilestoneRewardsPopup>(config);
}

void OpenMilestoneRewardsPopup(const InvasionMilestoneRewardsPopupConfig& config) {
    UI::OpenPopup<MilestoneRewardsPopup>(config);
}

}  // namespace Qarn
