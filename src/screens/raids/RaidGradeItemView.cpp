/*
 * Shows one grade of a raid with its chest, its progress and what the player can do with it.
 * StateOf reduces the avatar level, the progress, today's resets and the VIP rules to one of four
 * states, and Init shows the part that belongs to it. Init has to run before the handlers from
 * OnCreate can do their work, because it sets key_ and grade_. Nothing here redraws by itself: a
 * changed state shows at the next Init.
 */
#include "screens/raids/RaidGradeItemView.h"

#include <fmt/format.h>

#include "audio/AudioManager.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibChestsData.h"
#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "levels/locations/RaidBattleLocation.h"
#include "localization/FormatUtils.h"
#include "map/EventSchedules.h"
#include "map/WorldMapData.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shop/VipManager.h"
#include "ui/bars/QuotaBar.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/rewards/ChestLook.h"
#include "ui/rewards/ItemViewDetailPopup.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Button, Engine::Label;
using GameConfigs::LibRaid, GameConfigs::LibRaidGrade, GameConfigs::LibVIP;

ENGINE_COMPONENT(RaidGradeItemView);

namespace {

// Takes neither raid nor grade, so the count is shared by all of them. It is looked up for the
// current day.
std::int32_t ResetsToday() {
    return PlayerSave().GetQuotaSaveData().GetDailyCount(DailyQuotaType::RAID_RESET, Today());
}

// The VIP level that has another reset each day, or 0 for none.
std::int32_t VipLevelForReset() {
    // Asks for one reset more than the player has: with 2 a day, for a level that has 3.
    return VipManager::LevelWith(&LibVIP::dailyRaidResets, VipManager::CurrentVip().dailyRaidResets + 1);
}

RaidGradeProgress* ProgressOf(const LibRaid& raid, RaidGradeKey key) {
    RaidProgress* progress = PlayerSave().GetRaidsProgress().GetCurrentRaidProgress(raid);
    // Null means either that the raid has no progress or that this grade has none.
    return progress ? progress->GetGradeProgress(key) : nullptr;
}

}  // namespace

// The order of the checks matters: the level goes first, and resets count only after the reward
// has been claimed. With 2 resets a day, a claimed grade is Resettable after 1 reset. After 2 it
// is VipLocked if some level has 3, and Open if none has.
RaidGradeItemView::State RaidGradeItemView::StateOf(const LibRaid& raid, RaidGradeKey key) {
    const std::int32_t level = AvatarLevel();
    if (level < Configuration().RaidsData().GetRequiredAvatarLevel(raid.grades.At(key))) return State::Locked;
    const RaidGradeProgress* progress = ProgressOf(raid, key);
    if (!progress || !progress->IsRewardClaimed()) return State::Open;
    if (ResetsToday() < VipManager::CurrentVip().dailyRaidResets) return State::Resettable;
    return VipLevelForReset() > 0 ? State::VipLocked : State::Open;
}

std::int32_t RaidGradeItemView::GetResetCost() {
    constexpr std::int32_t RESET_COST_MULTIPLIER = 50;
    // The price rises with each reset of the day: 50 for the first, 100 for the second, 150 for
    // the third.
    return RESET_COST_MULTIPLIER * (ResetsToday() + 1);
}

void RaidGradeItemView::OnCreate() {
    // The key is read at the click, so the handler follows a later Init without being added again.
    Part<Button>("Start").Clicked.Add(this, [this] { StartButtonClicked(key_); });
    Part<Engine::TapGesture>("Cover").Tapped.Add(this, [this](Engine::Gesture&) {
        Audio().PlaySfx(SFX::BUTTON2);
        OpenItemViewDetailPopup(grade_->reward, LookOf(grade_->reward));
    });
    Part<Button>("VipLock").Clicked.Add(this, [] {
        UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_GENERIC_VIP_LOCK_TITLE"}, {"UI_GENERIC_VIP_LOCK_TEXT"}});
    });
}

Button& RaidGradeItemView::ResetButton() const { return Part<Button>("Reset"); }

void RaidGradeItemView::Init(const LibRaid& raid, RaidGradeKey key, bool isNext) {
    key_ = key;
    const LibRaidGrade& grade = raid.grades.At(key);
    // Points into the raid's data, which must exist as long as the view uses it.
    grade_ = &grade;
    const State state = StateOf(raid, key);
    // Taken from the state, so a claimed grade that is Open because no VIP level has more resets
    // doesn't count here and isn't green.
    const bool isClaimed = state == State::Resettable || state == State::VipLocked;
    // Locked outranks the next grade, and the next grade outranks a claimed one.
    const char* color = state == State::Locked ? "slate" : isNext ? "purple" : isClaimed ? "green" : "blue";
    Object().Require<Engine::Image>().SetSprite(Engine::Sprite::Find(fmt::format("ui/menu_box_{}", color)));
    Part<Label>("Title").SetKey({grade.titleKey});
    // Each state has one part, so exactly one of the four is visible. The others are hidden
    // explicitly, as an earlier Init may have shown them.
    for (const auto& [part, isShown] : {std::pair{"Locked", state == State::Locked},
                                        {"Start", state == State::Open},
                                        {"Reset", state == State::Resettable},
                                        {"VipLock", state == State::VipLocked}}) {
        Part(part).SetActive(isShown);
    }
    Part<Label>("Locked/Text")
        .SetKey({"UI_CAMPAIGNSLAYER_CAMPAIGN_LOCKED_AVATAR_LEVEL"},
                {Configuration().RaidsData().GetRequiredAvatarLevel(grade)});
    Part<Label>("Reset/Content/Text").SetText(FormatUtils::FormatNumber(GetResetCost()));
    Part<Label>("VipLock/Content/Text").SetKey({"UI_MENUTOPBAR_VIP_LEVEL"}, {VipLevelForReset()});

    // The reward of a grade must be a chest, since std::get throws for anything else.
    // FeaturedResource relies on this too.
    const ChestId chest = std::get<ChestId>(grade.reward.id);
    Part<Engine::Image>("Glow").SetColor(LookOfChest(chest).halo);
    ShowChest(Part<Engine::FigureGraphic>("Chest"), chest);
    DrawTopPrize(state == State::Locked ? nullptr : FeaturedResource());
    DrawProgress(raid, state);
}

void RaidGradeItemView::DrawProgress(const LibRaid& raid, State state) const {
    const RaidGradeProgress* progress = ProgressOf(raid, key_);
    // Asks the progress and not the state, so that a claimed grade that is Open again still shows
    // as claimed.
    Part("Claimed").SetActive(progress && progress->IsRewardClaimed());
    Part("Complete").SetActive(state == State::Resettable);
    Part<Label>("Start/Content/Text").SetKey({progress ? "UI_RAIDBOX_CONTINUE" : "UI_RAIDBOX_BEGIN"});
    // A Resettable grade shows "Complete" in place of the stars, and a locked one shows neither.
    const bool showsStars = progress && (state == State::Open || state == State::VipLocked);
    Part("Stars").SetActive(showsStars);
    if (!showsStars) return;
    // This temporary location serves only to learn how many stars its map can give. It takes the
    // generation of the schedule and the number of resets along with the raid and the grade.
    const RaidBattleLocation map(raid, key_, raid.scheduler.GetNextGeneration(ServerTime()), progress->ResetCount());
    DrawQuota(Part("Stars"), progress->worldProgress.GetTotalStar(), map.WorldMapData()->GetMaxStars());
}

const RewardItem* RaidGradeItemView::FeaturedResource() const {
    using enum RewardItemType;
    const GameConfigs::LibChest* chest =
        Configuration().ChestsData().GetChestData(std::get<ChestId>(grade_->reward.id));
    const RewardItem* item = chest ? chest->GetRandomFeaturedItem(CardLibrary()) : nullptr;
    // Only gold, gems, energy and materials pass. Any other item, or an unknown chest, gives null,
    // and DrawTopPrize then hides the prize.
    const bool isResource =
        item && (item->type == GOLD || item->type == GEMS || item->type == ENERGY || item->type == MATERIAL);
    return isResource ? item : nullptr;
}

void RaidGradeItemView::DrawTopPrize(const RewardItem* prize) const {
    Part("TopPrize").SetActive(prize);
    if (!prize) return;
    Part<ResourceItemView>("Prize").Init(
        *prize, {.isShowAmount = true, .interactionType = ResourceItemInteractionType::TOOL_TIP});
    const bool isMaterial = prize->type == RewardItemType::MATERIAL;
    // The owned amount is shown for materials only, and hidden again when the view changes to
    // another prize.
    Part("Owned").SetActive(isMaterial);
    if (isMaterial) Part<Label>("Owned").SetKey({"UI_RAID_INVENTORY_QUANTITY"}, {prize->OwnedCount()});
}

}  // namespace Qarn
