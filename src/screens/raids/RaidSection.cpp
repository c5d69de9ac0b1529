/*
 * Keeps a page of raid grades in step with the server's clock and the player's save. Once a second
 * it takes a snapshot of what the items depend on and compares it with the last one; the items are
 * built anew only if something differs, while the time label is drawn each time. Taps on the items
 * come back here. Because the snapshot can be up to a second old, the schedule is asked again
 * before a map is entered or a reset is offered for gems.
 */
#include "screens/raids/RaidSection.h"

#include <memory>

#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/locations/RaidBattleLocation.h"
#include "localization/FormatUtils.h"
#include "map/EventSchedules.h"
#include "network/AccountManager.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/raids/RaidGradeItemView.h"
#include "screens/worldmap/WorldMapGameStateController.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/kit/EachSecond.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

using GameConfigs::LibRaid;

ENGINE_COMPONENT(RaidSection);

void RaidSection::OnCreate() {
    isScrollable_ = false;
    UI::EachSecond(*this, [this] {
        // The raid is compared by its address, so a new run of the same raid rebuilds the items
        // without raising RaidChanged.
        const LibRaid* before = shown_.raid;
        RedrawMenu();
        if (shown_.raid != before) RaidChanged();
    });
}

const LibRaid* RaidSection::Raid() const { return Configuration().RaidsData().GetCurrentRaid(tier_, ServerTime()); }

int RaidSection::CountBadge() const { return BadgeUtils::CheckForTutorialRaidBadge(tier_); }

// Emptying the snapshot makes the comparison in RedrawMenu fail whenever there is a raid, so the
// items are rebuilt even if no value in it has changed. A page that isn't active keeps its old
// snapshot.
void RaidSection::Refresh() {
    if (!Object().IsActive()) return;
    shown_ = {};
    RedrawMenu();
}

// The button that was tapped must live until all know of it.
void RaidSection::RefreshLater() { Engine::Tween::Call(0, this, &RaidSection::Refresh).SetRealTime(); }

void RaidSection::RecycleItems() { Brimwick::Extensions::DestroyChildrenImmediate(ItemsParent()); }

// A raid or grade without progress counts as unclaimed. The sum is enough to notice a change: a
// claim raises it and a reset lowers it, so two claimed grades of three give 2, and 1 after a
// reset.
static std::int32_t CountClaimedRewards(const LibRaid& raid) {
    RaidProgress* progress = PlayerSave().GetRaidsProgress().GetCurrentRaidProgress(raid);
    std::int32_t count = 0;
    for (const auto& [key, grade] : raid.grades) {
        const RaidGradeProgress* played = progress ? progress->GetGradeProgress(key) : nullptr;
        count += played && played->IsRewardClaimed();
    }
    return count;
}

void RaidSection::RedrawMenu() {
    const GameConfigs::NetworkTime now = ServerTime();
    const LibRaid* raid = Raid();
    // Without a raid there is no scheduler to ask, so those values fall back to zero and false.
    // CheckOpen later compares the generation kept here with the current one.
    const Shown current{.raid = raid,
                        .generation = raid ? raid->scheduler.GetNextGeneration(now) : 0,
                        .isOpen = raid && raid->scheduler.GetTimeLeft(now) > Engine::TimeSpan(),
                        .resetCost = RaidGradeItemView::GetResetCost(),
                        .claimedRewards = raid ? CountClaimedRewards(*raid) : 0};
    // The new snapshot must be stored before PopulateItems runs, because that reads shown_ and not
    // `current`.
    if (std::exchange(shown_, current) != current) PopulateItems();
    DrawTime();
}

// Players without resets can also go to a map whose reward they have.
static bool CanWinReward(const LibRaid& raid, RaidGradeKey key) {
    RaidProgress* progress = PlayerSave().GetRaidsProgress().GetCurrentRaidProgress(raid);
    const RaidGradeProgress* grade = progress ? progress->GetGradeProgress(key) : nullptr;
    return RaidGradeItemView::StateOf(raid, key) == RaidGradeItemView::State::Open &&
           !(grade && grade->IsRewardClaimed());
}

// The grade that the player should play next is larger than the others.
void RaidSection::PopulateItems() {
    RecycleItems();
    Part("Offline").SetActive(!shown_.raid);
    if (!shown_.raid) return;
    // Starting with true while the raid is closed means that no grade is enlarged. In an open raid
    // whose first grade is claimed and whose other two can be won, the second becomes the next
    // one, and hasNext then keeps the third at normal size.
    bool hasNext = !shown_.isOpen;
    for (const auto& [key, grade] : shown_.raid->grades) {
        const bool isNext = !hasNext && CanWinReward(*shown_.raid, key);
        hasNext |= isNext;
        const char* look = isNext ? "screens/Raid/NextGrade" : "screens/Raid/Grade";
        auto& view = Instantiate(Engine::Template::Require(look), &ItemsParent()).Require<RaidGradeItemView>();
        view.Object().SetName(std::string(Engine::Enum::Name(key)));
        view.Init(*shown_.raid, key, isNext);
        // A tap in this state is still answered by HandleStartRaidGrade, where CheckOpen tells the
        // player how long to wait.
        view.Part<Engine::Button>("Start").SetGrey(!shown_.isOpen);
        view.StartButtonClicked.Add(this, &RaidSection::HandleStartRaidGrade);
        PayOnSecondTap(view.ResetButton(), [this, key] { return OfferReset(key); });
    }
}

void RaidSection::DrawTime() const {
    Part("Time").SetActive(shown_.raid);
    if (!shown_.raid) return;
    const GameConfigs::LibEventSchedulerPeriodic& scheduler = shown_.raid->scheduler;
    const Engine::TimeSpan left = scheduler.GetTimeLeft(ServerTime());
    Part<Engine::Label>("Time/Text")
        .SetKey({shown_.isOpen ? "UI_RAID_TIME_LEFT" : "UI_RAID_TIME_NEXT"},
                {FormatUtils::FormatTimeSpan(shown_.isOpen ? left : scheduler.GetTimeUntil(ServerTime()))});
}

// Needs a raid in shown_, which holds for taps on items, as they are made only for one. If the
// page shows generation 7 as open and the schedule now says 8, the raid that the player saw is
// over, and they are told so instead of being sent into another run.
bool RaidSection::CheckOpen() const {
    const GameConfigs::LibEventSchedulerPeriodic& scheduler = shown_.raid->scheduler;
    const GameConfigs::NetworkTime now = ServerTime();
    if (shown_.isOpen && scheduler.GetCurrentGeneration(now) == shown_.generation) return true;
    if (shown_.isOpen) {
        UI::OpenTextMessagePopup(
            UI::TextMessageConfig{{"UI_RAIDLAYER_RAID_OVER_TITLE"}, {"UI_RAIDLAYER_RAID_OVER_TEXT"}});
    } else {
        UI::OpenTextMessagePopup(
            UI::TextMessageConfig{{"UI_RAIDLAYER_GRADE_LOCKED_TITLE"},
                                  {"UI_RAID_TIME_NEXT", {FormatUtils::FormatTimeSpan(scheduler.GetTimeUntil(now))}}});
    }
    return false;
}

void RaidSection::HandleStartRaidGrade(RaidGradeKey key) {
    if (!AccountManager::CanChangePlayerSave() || !CheckOpen()) return;
    auto data = std::make_shared<WorldMapGameStateData>();
    data->battleLocation = RaidBattleLocation::Enter(*shown_.raid, key);
    GameManager::Instance()->ChangeGameState(GameStateId::WorldMap, data);
}

std::optional<Purchase> RaidSection::OfferReset(RaidGradeKey key) {
    if (!CheckOpen()) return std::nullopt;
    // The save may have changed since the items were drawn. Without this check the player could be
    // offered a reset of a grade that has nothing to reset.
    if (RaidGradeItemView::StateOf(*shown_.raid, key) != RaidGradeItemView::State::Resettable) {
        RefreshLater();  // at midnight, or after a login
        return std::nullopt;
    }
    const auto reset = [this, key] {
        PlayerSaveData& save = PlayerSave();
        RaidProgress& progress = *save.GetRaidsProgress().GetCurrentRaidProgress(*shown_.raid);
        // Read before InsertGradeProgress is called for the same grade, so the new count doesn't
        // depend on what that does to the old entry. A grade that was reset twice gets 3.
        const std::int32_t resets = progress.GetGradeProgress(key)->ResetCount();
        progress.InsertGradeProgress(key).SetResetCount(resets + 1);
        // The count is given neither raid nor grade, so resets of different grades add up within a
        // day.
        save.GetQuotaSaveData().IncreaseDailyCount(DailyQuotaType::RAID_RESET, Today());
        RefreshLater();
    };
    return Purchase{.price = {RewardItemType::GEMS, RaidGradeItemView::GetResetCost(), {}},
                    .logContext = "ResetRaid",
                    .onSucceeded = reset};
}

void RaidSection::Fields(Engine::FieldReader& f) {
    MenuSection::Fields(f);
    f("tier", tier_);
}

}  // namespace Qarn
