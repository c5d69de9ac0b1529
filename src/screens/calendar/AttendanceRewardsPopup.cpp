/*
 * Shows the month as a grid of day cells and lets the player claim today's reward or buy a missed
 * one. CreateDays builds the cells and Draw gives them their states; events about claims and about
 * new days or months lead back to these two. Both ways to a reward end in Celebrate, which stamps
 * the cell and keeps the reward in `loot_` until ShowLoot presents it. While `loot_` is filled,
 * further taps on the two buttons do nothing.
 */
#include "screens/calendar/AttendanceRewardsPopup.h"

#include <algorithm>
#include <cstddef>
#include <utility>

#include "config/LibAttendanceRewardsData.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/gpu/Texture.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/Grid.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/Logging.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "localization/LocalizationManager.h"
#include "save/PlayerSaveData.h"
#include "screens/calendar/AttendanceDayItemView.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/AttendanceRewardsManager.h"
#include "shop/ShopEvents.h"
#include "ui/kit/EachSecond.h"
#include "ui/kit/UIObjectIdHolder.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"

namespace Qarn {

using Engine::Button, Engine::DateTime, Engine::Label;

ENGINE_COMPONENT(AttendanceRewardsPopup);

namespace {

AttendanceRewardsManager& Calendar() { return AttendanceRewardsManager::Instance(); }
AttendanceRewardsProgress& Progress() { return PlayerSave().GetAttendanceRewardsProgress(); }

}  // namespace

void AttendanceRewardsPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    Part<Button>("Claim").Clicked.Add(this, &AttendanceRewardsPopup::HandleClaimButton);
    // The button asks MissedReward what there is to buy; an empty answer means that there is
    // nothing to pay for.
    PayOnSecondTap(Part<Button>("CatchUp"), [this] { return MissedReward(); });
    Part<Button>("Info").Clicked.Add(this, &AttendanceRewardsPopup::ShowInfo);
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(AttendanceRewardClaimedEvent::Name, {this, &AttendanceRewardsPopup::Draw});
    evtSlot_.SubscribeOn(AttendanceRewardDayInTheMonthChangedEvent::Name, {this, &AttendanceRewardsPopup::Draw});
    // A new month can have another number of days, other rewards and another row length, so the
    // cells are built again. For the other two events a new Draw is enough.
    evtSlot_.SubscribeOn(AttendanceRewardMonthChangedEvent::Name, {this, &AttendanceRewardsPopup::CreateDays});
}

void AttendanceRewardsPopup::Open() {
    CustomClosablePopup::Open();
    UI::EachSecond(*this, [this] { DrawTimes(); });
    // Without a save `days_` stays empty, and DrawTimes, which runs each second, then returns at
    // once.
    if (GameManager::PlayerSave()) CreateDays();  // otherwise somebody only looks at the popup
}

void AttendanceRewardsPopup::HandlePopupOpened() {
    CustomClosablePopup::HandlePopupOpened();
    ExplainCatchUp();
}

void AttendanceRewardsPopup::Close() {
    // The reward has been booked already. If the player closes the popup before the stamp's delay
    // is over, it is shown now instead of being lost from view.
    ShowLoot();
    CustomClosablePopup::Close();
}

void AttendanceRewardsPopup::CreateDays() {
    const GameConfigs::LibAttendanceMonth& month = Calendar().CurrentMonth();
    Part<Engine::Image>("Season").SetSprite(
        Engine::Sprite(Engine::Assets::Require<Engine::Texture>("seasons/" + Calendar().CurrentMonthId())));
    Engine::SceneObject& grid = Part("Days");
    // The old cells have to go before new ones come into the same grid. `days_` still refers to
    // them until it is cleared below.
    Brimwick::Extensions::DestroyChildrenImmediate(grid);
    grid.Require<Engine::Grid>().SetColumns(month.rowLength);
    days_.clear();
    for (std::int32_t i = 0; i < Calendar().CalculateCurrentMonthAttendanceDayCount(); ++i) {
        const RewardItemList& rewards = month.days[i].rewardItemList;
        // The cell has room for one reward, and front() below needs at least one.
        Brimwick::Logging::AssertFormat(
            rewards.size() == 1, "Day {0} of the calendar has {1} rewards, but shows only one", i + 1, rewards.size());
        auto& day = Instantiate(dayPrefab_, &grid).Require<AttendanceDayItemView>();
        day.Init(i + 1, rewards.front());
        days_.push_back(&day);
    }
    Draw();
}

// Sorts the cells by two limits. With 5 claimed days and 3 missed ones, cells 0 to 4 are Claimed,
// 5 is Next, 6 and 7 are Missed, and from 8 on they are Later. If today's reward is still due,
// `missed` counts as 0, so cell 5 is Today and those after it are Later.
void AttendanceRewardsPopup::Draw() {
    const AttendanceRewardsManager& calendar = Calendar();
    const auto claimed = static_cast<std::size_t>(Progress().CurrentMonthAttendanceCount());
    const bool isDue = calendar.HasRewardToClaim();
    // Catching up is offered only once today's reward has been claimed. The lower limit of 0 keeps
    // a negative count out of the unsigned sum below.
    const int missed = isDue ? 0 : std::max(calendar.CalculateAvailableCatchUpCount(), 0);
    for (std::size_t i = 0; i < days_.size(); ++i) {
        days_[i]->Draw(i < claimed ? CalendarDayState::Claimed
                       : i >= claimed + missed
                           ? (i == claimed && isDue ? CalendarDayState::Today : CalendarDayState::Later)
                       : i == claimed ? CalendarDayState::Next
                                      : CalendarDayState::Missed);
    }
    // Goes to the day that is due, or else to the last claimed one: with 5 claimed days that is
    // cell 5 or cell 4. With none claimed it is the first cell, and after a full month the last.
    // The check for an empty list keeps size() - 1 from wrapping around.
    if (!days_.empty()) ScrollTo(*days_[std::min(isDue || claimed == 0 ? claimed : claimed - 1, days_.size() - 1)]);

    // Claim and CatchUp take turns: one of them shows at a time. If nothing is due and nothing was
    // missed, Claim stays, but grey.
    Part("Claim").SetActive(missed == 0);
    Part<Button>("Claim").SetGrey(!isDue);
    Part<UIObjectIdHolder>("Claim").SetEnabled(isDue);
    Part("CatchUp").SetActive(missed > 0);
    Part("Times/Missed").SetActive(missed > 0);
    Part<Label>("Times/Missed").SetKey({"APP_UI_ATTENDANCE_REWARDS_MISSED"}, {missed});
    Part<Label>("Cost/Number").SetText(std::to_string(calendar.CalculateCurrentCatchUpCost()));
    Part("NextReward").SetActive(!isDue && !calendar.AreAllRewardsClaimed());
    DrawTimes();
}

void AttendanceRewardsPopup::DrawTimes() {
    if (days_.empty()) return;
    const DateTime now = Now();
    const auto draw = [&](const char* part, const char* key, DateTime end) {
        Part<Label>(part).SetKey({key}, {FormatUtils::FormatTimeSpan(end - now)});
    };
    draw("NextReward", "APP_UI_ATTENDANCE_REWARDS_NEXT", AttendanceRewardsManager::CalculateBeginningOfNextDay(now));
    draw("Reset", "APP_UI_ATTENDANCE_REWARDS_RESET", AttendanceRewardsManager::CalculateBeginningOfNextMonth(now));
}

// Shows the day in the second row, if there is one before it.
void AttendanceRewardsPopup::ScrollTo(const AttendanceDayItemView& day) {
    auto& list = Part<Engine::ScrollView>("List");
    // The cells may have been created a moment ago, and the sizes and positions read below are
    // right only after the layout has run.
    Engine::Layout::ArrangeNow(list.Object());
    const float content = list.Content().Size().y, view = list.Viewport().Size().y;
    const float row = day.Object().GetRectTransform().Size().y;
    const float top = -day.Object().LocalPosition().y - row / 2;  // below the upper edge of the content
    // Position 1 is the top of the list and 0 its end. With rows of 100, a content of 600 and a
    // view of 300, a day in the third row has `top` 200, which gives 1 - 100 / 300 = 0.67 and
    // leaves one row above it. The first row would give 1.33 and is clamped to 1. If everything
    // fits there is nothing to scroll, and the divisor could be 0.
    if (content > view) list.SetPosition({0, std::clamp(1 - (top - row) / (content - view), 0.0f, 1.0f)});
}

void AttendanceRewardsPopup::HandleClaimButton() {
    const GlobalNotifier::Hold hold;  // until the bars are frozen that the rewards fly to
    // A filled `loot_` means that the last reward is still waiting for its stamp; another claim
    // would overwrite it.
    if (loot_.empty()) Celebrate(Calendar().ClaimTodayReward());
}

std::optional<Purchase> AttendanceRewardsPopup::MissedReward() {
    if (!loot_.empty()) return {};
    // The offer can have ended since the last Draw. Celebrate without rewards then redraws the
    // popup and, if need be, tells the player when to come back.
    if (!Calendar().CanCatchUp()) {
        Celebrate({});
        return {};
    }
    // The price is that of this moment. The reward itself is booked in `onSucceeded`, so a
    // purchase that fails changes nothing in the calendar.
    return Purchase{.price = {RewardItemType::GEMS, Calendar().CalculateCurrentCatchUpCost(), {}},
                    .logContext = "AttendanceRewardCatchUp",
                    .onSucceeded = [this] { Celebrate(Calendar().CatchUpCurrentReward()); }};
}

void AttendanceRewardsPopup::Celebrate(const std::optional<RewardItemList>& rewards) {
    if (!rewards) {  // the day or the month has just changed, or there is nothing more today
        Draw();
        // If there is something to claim or to buy after all, the new drawing shows it, and no
        // message is needed.
        if (Calendar().HasRewardToClaim() || Calendar().HasCatchUpChance()) return;
        UI::OpenTextMessagePopup(
            UI::TextMessageConfig{{"APP_UI_ATTENDANCE_REWARDS_POPUP_TITLE"},
                                  {Calendar().AreAllRewardsClaimed() ? "APP_UI_ATTENDANCE_REWARDS_COME_NEXT_MONTH"
                                                                     : "APP_UI_ATTENDANCE_REWARDS_COME_TOMORROW"}});
        return;
    }
    loot_ = *rewards;
    // Has to happen before the caller lets go of its hold on the notifier, or the bars would show
    // the new amounts before the rewards have flown there.
    PanelsManager::Instance()->TopPanel().FreezeResourceBars();
    // The count includes the day just claimed, so with 6 claimed days the stamp falls on cell 5.
    days_[Progress().CurrentMonthAttendanceCount() - 1]->PlayStamp();
    constexpr float SecondsForStamp = 0.6f;
    showLoot_ = Engine::Tween::Call(SecondsForStamp, this, &AttendanceRewardsPopup::ShowLoot);
}

// Reached from the delayed call and from Close, whichever is first. Ending the delay and emptying
// `loot_` make sure that a reward is shown once.
void AttendanceRewardsPopup::ShowLoot() {
    showLoot_.Kill();
    if (loot_.empty()) return;
    // The exchange also lets the buttons work again. ExplainCatchUp is static, so that it can
    // still run when this popup has closed.
    ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(std::exchange(loot_, {}), &ExplainCatchUp)
        .SetClaimButtonTextKey("APP_UI_GENERIC_OKAY");
}

void AttendanceRewardsPopup::ShowInfo() {
    const auto text = [](const char* key) { return LocalizationManager::Instance().Translate(key); };
    // Two paragraphs: the general text, and then how catching up works together with what it
    // costs.
    const std::string message = text("APP_UI_ATTENDANCE_REWARDS_INFO_POPUP_TEXT").text + "\n\n" +
                                text("APP_UI_ATTENDANCE_REWARDS_CATCH_UP_INFO").text + " " +
                                text("APP_UI_ATTENDANCE_REWARDS_CATCH_UP_COST_INFO").text;
    UI::OpenTextMessagePopup(
        UI::RawTextMessageConfig{text("APP_UI_ATTENDANCE_REWARDS_INFO_POPUP_TITLE"), Engine::Markup{message}});
}

void AttendanceRewardsPopup::ExplainCatchUp() {
    // HandlePopupOpened comes here even without a save, and Progress() needs one.
    if (!GameManager::PlayerSave()) return;
    // Waits until today's reward is claimed, because the button for catching up does not show
    // before that.
    if (Calendar().HasRewardToClaim() || !Calendar().HasCatchUpChance() || Progress().CatchUpInfoPopupShown()) return;
    Progress().SetCatchUpInfoPopupShown(true);
    UI::OpenTextMessagePopup(UI::TextMessageConfig{{"APP_UI_ATTENDANCE_REWARDS_INFO_POPUP_TITLE"},
                                                   {"APP_UI_ATTENDANCE_REWARDS_CATCH_UP_INFO"}});
}

void AttendanceRewardsPopup::Fields(Engine::FieldReader& f) { f("dayPrefab", dayPrefab_); }

}  // namespace Qarn
