/*
 * Shows the grades of the active assault with the time left, and lets the player start or reset
 * them. A tick each second and the checks after a tap go through Redraw, which compares the event
 * and the day with those last drawn and rebuilds the list only if they differ. Emptying shown_
 * forces a rebuild. Once the event is over, isOver_ stops all drawing until the next ShowMenu.
 */
#include "screens/assaults/AssaultGameStateController.h"

#include <algorithm>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "cards/ShardUtils.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/locations/AssaultBattleLocation.h"
#include "localization/FormatUtils.h"
#include "map/AssaultManager.h"
#include "map/EventSchedules.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "screens/assaults/AssaultGradeItemView.h"
#include "screens/events/EventOver.h"
#include "screens/worldmap/WorldMapGameStateController.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "shop/NewShopGameStateData.h"
#include "ui/kit/EachSecond.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"

namespace Qarn {

using Engine::Label, Engine::TimeSpan;
using State = AssaultGradeItemView::State;

ENGINE_COMPONENT(AssaultGameStateController);

namespace {

// A grade that changes between Complete and Resettable leaves the count as it is. For example,
// grades that are Open, Complete and Resettable give 2.
std::int32_t CountCompleteGrades(const GameConfigs::LibAssault& assault) {
    return static_cast<std::int32_t>(std::ranges::count_if(assault.grades, [&](const auto& entry) {
        const State state = AssaultGradeItemView::StateOf(assault, entry.first);
        return state == State::Complete || state == State::Resettable;
    }));
}

}  // namespace

void AssaultGameStateController::OnCreate() {
    // IsRunning comes first because assault_ is null if no event was active. A count other than
    // the one PopulateItems noted means that a grade was completed or opened again since, so the
    // list must be rebuilt even within the same day.
    UI::EachSecond(*this, [this] {
        // The reward of a day is handed over on this screen, too.
        if (IsRunning() && CountCompleteGrades(*assault_) != completeGrades_) shown_.reset();
        Redraw();
    });
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(ShardsUpdatedEvent::Name, {this, [this](const auto&) { RefreshLater(); }});
}

void AssaultGameStateController::ShowMenu() {
    assault_ = Assaults().GetActiveAssault();
    // The title must be set before the base class shows the menu, because it is read for the top
    // panel there.
    if (assault_) SetTitle({assault_->titleKey});
    MenuGameStateController::ShowMenu();
    TopPanel& top = PanelsManager::Instance()->TopPanel();
    top.DrawBackButtonAttentionGrabber(false);
    if (assault_) top.ShowTitleIcon("ui/" + assault_->dashboardButtonIcon);
    isOver_ = false;
    // The result doesn't matter here. A tap on a start button asks Begin again, and leads to the
    // shop if it returns false.
    if (IsRunning() && AccountManager::CanChangePlayerSave()) Begin();
    const std::string_view remark = Engine::Enum::Name(Assaults().GetCurrentAffinity());
    for (const auto& each : Part("Remarks").Children()) each->SetActive(each->Name() == remark);
    // An empty shown_ differs from every pair of generations, so the first Redraw builds the list.
    shown_.reset();
    for (const char* part : {"Times", "Grades"}) Part(part).SetActive(IsRunning());
    if (IsRunning()) Redraw();  // otherwise the player is told in a second
}

// The comparison also fails if another assault has become active since ShowMenu. The screen then
// ends instead of mixing the two.
bool AssaultGameStateController::IsRunning() const {
    return assault_ && Assaults().GetActiveAssault() == assault_ && Assaults().GetTimeLeftFromAssault() > TimeSpan();
}

// Returns false if the player still has shards of an earlier assault. The shop takes them.
bool AssaultGameStateController::Begin() const {
    ShardUtils::MarkShardShopSeen();
    if (!ShardUtils::HasSeenShardShop()) return false;
    AssaultsProgress& assaults = PlayerSave().GetAssaultsProgress();
    assaults.ClearInactiveAssaults();
    // Between two days of the schedule no day is begun, yet the result is true. It doesn't tell
    // whether a day is open; CheckOpen does.
    if (assault_->scheduler.GetTimeLeft(ServerTime()) > TimeSpan()) assaults.BeginDay(*assault_);
    return true;
}

void AssaultGameStateController::Redraw() {
    if (isOver_) return;
    if (!IsRunning()) {
        // Set before the message, so that the ticks that follow don't tell the player again.
        isOver_ = true;
        return TellThatEventIsOver({"UI_ASSAULTS_EVENT_OVER_TITLE"}, {"UI_ASSAULTS_EVENT_OVER_INFO"});
    }
    const Shown current{.eventGeneration = Assaults().GetCurrentEventGeneration(),
                        .dailyGeneration = assault_->scheduler.GetCurrentGeneration(ServerTime())};
    // The new pair is stored before the comparison, so each change rebuilds the list once. If {4,
    // 2} was drawn and the next day makes it {4, 3}, this tick rebuilds; the following one finds
    // {4, 3} on both sides and only draws the time.
    if (std::exchange(shown_, current) != current) PopulateItems();
    DrawTime();
}

void AssaultGameStateController::DrawTime() const {
    const auto write = [this](const char* part, const char* key, TimeSpan time) {
        Part<Label>(part).SetKey({key}, {FormatUtils::FormatTimeSpan(time)});
    };
    const TimeSpan left = Assaults().GetTimeLeftFromAssault(), today = assault_->scheduler.GetTimeLeft(ServerTime());
    write("EventTime/Text", "UI_ASSAULT_EVENT_TIME_LEFT", left);
    // The day's line is hidden if the event ends first. With 5 hours of the event and 8 of the day
    // left, it is hidden; with 30 and 8 it is shown. Between two days the day has no time left, so
    // the line stays visible.
    Part("DailyTime").SetActive(today <= left);
    if (today > TimeSpan()) {
        write("DailyTime/Text", "UI_ASSAULT_DAILY_TIME_LEFT", today);
    } else {
        // No day is open, so this counts down to the next one.
        write("DailyTime/Text", "UI_RAID_TIME_NEXT", assault_->scheduler.GetTimeUntil(ServerTime()));
    }
}

// The grade that the player should play next is larger than the others.
void AssaultGameStateController::PopulateItems() {
    Engine::SceneObject& items = Part("Grades");
    Brimwick::Extensions::DestroyChildrenImmediate(items);
    Part("Guard").SetActive(true);  // the second touch of a double tap would hit another button
    completeGrades_ = CountCompleteGrades(*assault_);
    bool hasNext = false;
    for (const auto& [id, grade] : assault_->grades) {
        if (!grade.available) continue;
        // Only the first open grade is the next one. Complete, Open, Open makes the second large
        // and the third normal; if none is open, all look the same. Unavailable grades were
        // skipped above and can't take the place.
        const bool isNext = !hasNext && AssaultGradeItemView::StateOf(*assault_, id) == State::Open;
        hasNext |= isNext;
        const char* look = isNext ? "screens/Assault/NextGrade" : "screens/Assault/Grade";
        auto& view = Instantiate(Engine::Template::Require(look), &items).Require<AssaultGradeItemView>();
        view.Object().SetName(std::string(Engine::Enum::Name(id)));
        view.Init(*assault_, id, isNext);
        view.StartButtonClicked.Add(this, &AssaultGameStateController::HandleAssaultStartButtonClick);
        view.ResetButtonClicked.Add(this, &AssaultGameStateController::HandleResetAssaultGrade);
    }
}

// The button that was tapped must live until all know of it.
void AssaultGameStateController::RefreshLater() {
    shown_.reset();
    // A hidden screen needs no redraw now, because ShowMenu empties shown_ and draws again.
    if (Object().IsActive()) Engine::Tween::Call(0, this, &AssaultGameStateController::Redraw).SetRealTime();
}

// --- What the player does

bool AssaultGameStateController::CheckOpen() {
    // The last tick may be up to a second old. Redraw notices an end of the event since then and
    // tells the player itself, so no second message follows.
    Redraw();
    if (isOver_) return false;
    if (assault_->scheduler.GetTimeLeft(ServerTime()) > TimeSpan()) return true;
    UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_ASSAULT_OVER"}, {"UI_ASSAULT_OVER"}});
    return false;
}

void AssaultGameStateController::HandleAssaultStartButtonClick(AssaultGradeId id) {
    if (!AccountManager::CanChangePlayerSave() || !CheckOpen()) return;
    // The day may have changed since ShowMenu, and the shards may have been taken meanwhile, so
    // this is decided anew. It also has to come before Enter, so that the battle belongs to a day
    // that has begun.
    if (!Begin()) return ShowShop();
    auto data = std::make_shared<WorldMapGameStateData>();
    data->battleLocation = AssaultBattleLocation::Enter(*assault_, id);
    GameManager::Instance()->ChangeGameState(GameStateId::WorldMap, data);
}

void AssaultGameStateController::HandleResetAssaultGrade(AssaultGradeId id) {
    const std::optional<Purchase> reset = OfferReset(id);
    if (!reset) return;
    // With 59 minutes of the day left the player is asked first; with exactly one hour the
    // purchase goes straight to Pay.
    const bool isLate = assault_->scheduler.GetTimeLeft(ServerTime()) < TimeSpan::FromHours(1);
    if (!isLate) return Pay(*reset);
    // AskToPay gets a function rather than the offer, because the day can end or the grade change
    // while the question is open. Calling OfferReset again checks both and calculates the price
    // anew.
    if (CheckPrice(*reset)) AskToPay([this, id] { return OfferReset(id); });
}

std::optional<Purchase> AssaultGameStateController::OfferReset(AssaultGradeId id) {
    if (!CheckOpen()) return std::nullopt;
    // The button can be older than the state of its grade. In that case nothing is offered, and
    // the list is brought up to date.
    if (AssaultGradeItemView::StateOf(*assault_, id) != State::Resettable) {
        RefreshLater();  // at midnight, or after a login
        return std::nullopt;
    }
    return Purchase{.titleKey = "UI_ASSAULT_CONFIRM_RESET_TITLE",
                    .textKey = "UI_ASSAULT_CONFIRM_RESET_TEXT",
                    .price = {RewardItemType::GEMS, AssaultGradeItemView::CalculateResetCost(*assault_, id), {}},
                    .logContext = "ResetAssault",
                    .onSucceeded = [this, id] {
                        // Time may pass between the offer and the payment, so the progress is
                        // fetched on success instead of being kept from before.
                        PlayerSave().GetAssaultsProgress().BeginDay(*assault_).InsertGradeProgress(id);
                        RefreshLater();
                    }};
}

void AssaultGameStateController::ShowInfo() {
    UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_ASSAULT_INFO_TITLE"}, {"UI_ASSAULT_INFO_TEXT"}});
}

void AssaultGameStateController::ShowShop() {
    GameManager::Instance()->ChangeGameState(GameStateId::Shop,
                                             std::make_shared<NewShopGameStateData>(ShopCategory::Shards));
}

void AssaultGameStateController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    // The template can name these operations for its buttons. ShowShop is also called from here
    // when Begin returns false.
    f.Operation("ShowInfo", &AssaultGameStateController::ShowInfo);
    f.Operation("ShowShop", &AssaultGameStateController::ShowShop);
}

}  // namespace Qarn
