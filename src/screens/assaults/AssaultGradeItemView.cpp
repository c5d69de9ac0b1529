/*
 * Draws one grade of an assault as a tile with its colour, buttons, price, favoured affinity,
 * reward card and stars. Init stores the assault and the grade, then redraws the tile from the
 * player's save and the configuration. The click handlers that OnCreate registers read those
 * stored values, so Init has to run before a click can be handled. The rules for state, resets and
 * price are static functions that work without a view, and Init draws from the same ones. Progress
 * is looked up anew on each call, and a missing record counts as nothing played.
 */
#include "screens/assaults/AssaultGradeItemView.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "cards/Card.h"
#include "cards/ShardUtils.h"
#include "cards/affinity/AffinityDescriptor.h"
#include "config/LibAssaultsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "map/AssaultManager.h"
#include "map/WorldMapData.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "ui/bars/QuotaBar.h"
#include "ui/cards/CardView.h"
#include "ui/shards/ShardPopup.h"

namespace Qarn {

using Engine::Button, Engine::Image, Engine::Label;
using GameConfigs::LibAssault, GameConfigs::LibAssaultGrade;

ENGINE_COMPONENT(AssaultGradeItemView);

namespace {

// May be null, so the callers here check it before they count days or ask for today's progress.
AssaultProgress* ProgressOf(const LibAssault& assault) {
    return PlayerSave().GetAssaultsProgress().GetCurrentAssaultProgress(assault);
}
AssaultDailyProgress* Today(const LibAssault& assault) {
    AssaultProgress* progress = ProgressOf(assault);
    return progress ? progress->GetCurrentDailyAssaultProgress() : nullptr;
}

}  // namespace

AssaultGradeItemView::State AssaultGradeItemView::StateOf(const LibAssault& assault, AssaultGradeId id) {
    AssaultDailyProgress* today = Today(assault);
    const AssaultGradeProgress* play = today ? today->GetCurrentGradeProgress(id) : nullptr;
    const std::int32_t level = AvatarLevel();
    // The level matters only while there is no play for today. A grade that was begun today
    // doesn't become Locked.
    if (!play && level < assault.grades.At(id).requiredAvatarLevel) return State::Locked;
    if (!play || !play->IsPerfectRewardClaimed()) return State::Open;
    return AvailableResets(assault, id) > 0 ? State::Resettable : State::Complete;
}

std::int32_t AssaultGradeItemView::AvailableResets(const LibAssault& assault, AssaultGradeId id) {
    // The day in progress counts too: 2.5 days after the start, this is 2 + 1 = 3. With
    // CountDaysPlayed at 1, 3 - 1 = 2 resets are left.
    const std::int32_t days = static_cast<std::int32_t>(Assaults().GetTimeFromAssaultStart().TotalDays()) + 1;
    AssaultProgress* progress = ProgressOf(assault);
    return std::max(days - (progress ? progress->CountDaysPlayed(id) : 0), 0);
}

std::int32_t AssaultGradeItemView::CalculateResetCost(const LibAssault& assault, AssaultGradeId id) {
    const AssaultDailyProgress* today = Today(assault);
    // The price grows in a straight line with today's resets. If the base were 50 and the
    // increment 25, the third reset would cost 50 + 25 * 2 = 100.
    return Configuration().AssaultsData().ResetCost() +
           Configuration().AssaultsData().ResetCostIncrement() * (today ? today->CountResets(id) : 0);
}

void AssaultGradeItemView::OnCreate() {
    // The handlers read id_ when the click comes, so a later Init for another grade needs no new
    // registration.
    Part<Button>("Start").Clicked.Add(this, [this] { StartButtonClicked(id_); });
    Part<Button>("Reset").Clicked.Add(this, [this] { ResetButtonClicked(id_); });
    Part<Button>("Prize").Clicked.Add(this, [this] { OpenShardPopup(assault_->grades.At(id_).rewardCard); });
}

void AssaultGradeItemView::Init(const LibAssault& assault, AssaultGradeId id, bool isNext) {
    assault_ = &assault;
    id_ = id;
    const LibAssaultGrade& grade = assault.grades.At(id);
    const State state = StateOf(assault, id);
    const bool isComplete = state == State::Complete || state == State::Resettable;
    // The order decides: Locked wins over isNext, and isNext wins over a finished grade, which is
    // then purple instead of green.
    const char* color = state == State::Locked ? "slate" : isNext ? "purple" : isComplete ? "green" : "blue";
    Object().Require<Image>().SetSprite(Engine::Sprite::Find(fmt::format("ui/menu_box_{}", color)));
    Part<Label>("Title").SetKey({grade.titleKey});
    // Start stays visible on a Complete grade, together with the tick. Only Resettable replaces
    // it, with Reset and Missed. A Locked grade shows neither button.
    for (const auto& [part, isShown] : {std::pair{"Locked", state == State::Locked},
                                        {"Start", state == State::Open || state == State::Complete},
                                        {"Reset", state == State::Resettable},
                                        {"Missed", state == State::Resettable},
                                        {"Tick", isComplete}}) {
        Part(part).SetActive(isShown);
    }
    Part<Label>("Locked/Text").SetKey({"UI_GENERIC_UNLOCKS_AT_AVATAR_LEVEL"}, {grade.requiredAvatarLevel});
    Part<Label>("Reset/Content/Text").SetText(FormatUtils::FormatNumber(CalculateResetCost(assault, id)));
    Part<Label>("Missed").SetKey({"UI_ASSAULT_DAYS_SKIPPED"}, {AvailableResets(assault, id)});
    const auto favored = LibAssault::GetAffinityFactorsOverride(Assaults().GetCurrentAffinity(), id).GetMostFavorable();
    Part("Affinity").SetActive(favored.has_value());
    if (favored) {
        Part<Image>("Affinity/Icon")
            .SetSprite(Engine::Sprite::Find(fmt::format("ui/{}", GetAffinityDescriptor(*favored).iconName)));
    }
    DrawCard();
    DrawStars();
}

void AssaultGradeItemView::DrawCard() const {
    const FuseEvolveCardIdent& reward = assault_->grades.At(id_).rewardCard;
    // Without a shard card for this rarity, the Card part stays as it was, while the icon and the
    // quota are still drawn.
    if (const auto card = ShardUtils::GetCurrentShardCard(reward.rarity, 0)) {
        auto& view = Part<CardView>("Card");
        view.Init(*card, CardView::ViewOption::Reward);
        view.SetTakesTouches(false);
    }
    Part<Image>("Shards/Icon").SetSprite(Engine::Sprite::Find(ShardUtils::GetShardSpriteName(reward.rarity)));
    DrawQuota(Part("Shards"), ShardUtils::GetShardCount(reward.rarity), Assaults().GetCurrentShardData().forgeCost);
}

void AssaultGradeItemView::DrawStars() const {
    AssaultDailyProgress* today = Today(*assault_);
    const AssaultGradeProgress* play = today ? today->GetCurrentGradeProgress(id_) : nullptr;
    Part<Label>("Start/Content/Text").SetKey({play ? "UI_RAIDBOX_CONTINUE" : "UI_RAIDBOX_BEGIN"});
    Part("Stars").SetActive(play);
    if (!play) return;
    // Each reset moves the generation on by the reset factor. With daily generation 7, 2 resets
    // and a factor of 100, it is 207. The maximum of stars has to come from the world of this same
    // generation, or the quota wouldn't fit the play.
    const std::int32_t generation =
        today->DailyGeneration() + today->CountResets(id_) * Configuration().AssaultsData().AssaultGradeResetFactor();
    const auto& world = assault_->GetWorldForGeneration(generation, assault_->grades.At(id_).worldOffset);
    DrawQuota(Part("Stars"), play->worldProgress.GetTotalStar(), WorldMapData::Get(world.worldFilePath).GetMaxStars());
}

}  // namespace Qarn
