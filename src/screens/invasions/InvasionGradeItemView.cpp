/*
 * Draws one grade of an invasion: whether it is open, its prizes, the player's progress and the
 * favoured affinity. Init fills all of it from the config and the save, and has to run before the
 * player can tap, because the buttons read grade_, which is null until then. The view keeps a
 * pointer and no copy, so the grade must outlive it. IsOpen needs no view, which lets the invasion
 * screen choose the next grade before it makes any.
 */
#include "screens/invasions/InvasionGradeItemView.h"

#include <fmt/format.h>

#include "cards/affinity/AffinityDescriptor.h"
#include "config/LibInvasionsData.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "map/InvasionManager.h"
#include "map/WorldMapData.h"
#include "save/PlayerSaveData.h"
#include "screens/worldmap/MilestoneRewardsPopup.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/bars/QuotaBar.h"
#include "ui/rewards/ChestLook.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Image, Engine::Label, Engine::Sprite;
using GameConfigs::LibInvasion, GameConfigs::LibInvasionGrade;

ENGINE_COMPONENT(InvasionGradeItemView);

// Null means that the player hasn't begun: there is no progress either for the whole invasion or
// for this grade. Callers have to expect it.
static InvasionGradeProgress* ProgressOf(const LibInvasion& invasion, const LibInvasionGrade& grade) {
    InvasionProgress* progress = PlayerSave().GetInvasionsProgress().GetInvasionProgress(invasion);
    return progress ? progress->GetGradeProgress(grade.id) : nullptr;
}

bool InvasionGradeItemView::IsOpen(const LibInvasion& invasion, const LibInvasionGrade& grade) {
    const std::int32_t level = AvatarLevel();
    // With a required level of 20, a player of level 18 finds the grade closed, unless there is
    // progress in it already.
    return level >= grade.requiredAvatarLevel || ProgressOf(invasion, grade);
}

void InvasionGradeItemView::OnCreate() {
    // The view only passes the tap on. Whether the invasion still runs is checked by the screen
    // that listens.
    Part<Engine::Button>("Start").Clicked.Add(this, [this] { StartButtonClicked(*grade_); });
    Part<Engine::Button>("Look").Clicked.Add(
        this, [this] { OpenMilestoneRewardsPopup(InvasionMilestoneRewardsPopupConfig{invasionId_, grade_->id}); });
}

void InvasionGradeItemView::Init(const LibInvasion& invasion, const LibInvasionGrade& grade, bool isNext) {
    invasionId_ = invasion.id;
    grade_ = &grade;
    const bool isOpen = IsOpen(invasion, grade);
    // Being closed comes before being next: a closed grade is slate even if isNext is set. An open
    // one is gold if it is next, and green otherwise.
    const char* color = !isOpen ? "slate" : isNext ? "gold" : "green";
    Object().Require<Image>().SetSprite(Sprite::Find(fmt::format("ui/menu_box_{}", color)));
    Part<Label>("Title").SetKey({grade.titleKey});
    Part<Image>("Glow").SetColor(LookOfChest(grade.previewChestId).halo);
    ShowChest(Part<Engine::FigureGraphic>("Chest"), grade.previewChestId);
    Part("Start").SetActive(isOpen);
    Part("Locked").SetActive(!isOpen);
    // Set for open grades too, where it stays hidden with its parent.
    Part<Label>("Locked/Text").SetKey({"UI_GENERIC_UNLOCKS_AT_AVATAR_LEVEL"}, {grade.requiredAvatarLevel});
    DrawPrizes();
    DrawProgress(invasion);
    DrawAffinity(invasion);
}

// What the player gets at the end of the road, and then for all stars. The chest stands above.
void InvasionGradeItemView::DrawPrizes() const {
    // back() must not be called on an empty list, so a grade without milestones starts with no
    // prizes and shows only those for all stars.
    RewardItemList prizes = grade_->milestones.empty() ? RewardItemList() : grade_->milestones.back().rewardItemList;
    prizes.insert(prizes.end(), grade_->rewardPerfect.begin(), grade_->rewardPerfect.end());
    const auto& slots = Part("Prizes").Children();
    // The template decides how many slots there are. With 4 slots and 3 prizes, the last slot is
    // hidden; with 5 prizes, the fifth isn't shown here.
    for (std::size_t i = 0; i < slots.size(); ++i) {
        slots[i]->SetActive(i < prizes.size());
        if (i >= prizes.size()) continue;
        slots[i]->Require<ResourceItemView>().Init(prizes[i], {.isShowAmount = true});
    }
}

void InvasionGradeItemView::DrawProgress(const LibInvasion& invasion) const {
    const InvasionGradeProgress* progress = ProgressOf(invasion, *grade_);
    Part("Claimed").SetActive(progress && progress->IsRewardClaimed());
    // Progress that exists at all, even without a star, turns "begin" into "continue".
    Part<Label>("Start/Content/Text").SetKey({progress ? "UI_RAIDBOX_CONTINUE" : "UI_RAIDBOX_BEGIN"});
    Part("Stars").SetActive(progress);
    if (!progress) return;
    // The stars reached come from the save, but their maximum from the map of the grade.
    DrawQuota(Part("Stars"), progress->worldProgress.GetTotalStar(),
              WorldMapData::Get(grade_->worldFilePath).GetMaxStars());
}

void InvasionGradeItemView::DrawAffinity(const LibInvasion& invasion) const {
    // The factors are looked up by generation as well as by grade, so the favoured affinity can
    // differ between generations of the same invasion.
    const std::int32_t generation = GameManager::Instance()->InvasionManager()->GetCurrentGeneration();
    const auto favoured = invasion.GetAffinityFactorsOverride(generation, grade_->id).GetMostFavorable();
    // Without a favoured affinity, the whole part is hidden and its icon is left alone.
    Part("Affinity").SetActive(favoured.has_value());
    if (!favoured) return;
    Part<Image>("Affinity/Icon")
        .SetSprite(Sprite::Find(fmt::format("cards/{}", GetAffinityDescriptor(*favoured).miniIconName)));
}

}  // namespace Qarn
