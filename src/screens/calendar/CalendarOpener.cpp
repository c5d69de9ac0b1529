/*
 * Queues a prompt that opens the calendar, after a start or reload of the game and when the day or
 * the month changes. IsWanted is asked twice, before the prompt is queued and again when its turn
 * comes, since the player may have claimed the reward or left the home screen meanwhile.
 */
#include "screens/calendar/CalendarOpener.h"

#include <utility>

#include "screens/GameStateManager.h"
#include "screens/calendar/AttendanceRewardsPopup.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/AttendanceRewardsManager.h"
#include "shop/ShopEvents.h"
#include "ui/PopupManager.h"
#include "ui/prompts/PromptManager.h"

namespace Qarn {

using Engine::Promise;

ENGINE_COMPONENT(CalendarOpener);

void CalendarOpener::OnCreate() {
    slot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    slot_.SubscribeOn(this, &CalendarOpener::HandleTransitionFinished);
    slot_.SubscribeOn(AttendanceRewardDayInTheMonthChangedEvent::Name, {this, &CalendarOpener::OpenAfterPrompts});
    slot_.SubscribeOn(AttendanceRewardMonthChangedEvent::Name, {this, &CalendarOpener::OpenAfterPrompts});
}

void CalendarOpener::HandleTransitionFinished(const LoadingScreenTransitionFinishedEvent& event) {
    const GameStateId from = event.FromState()->StateId();
    // Coming back to the home screen from elsewhere, for example from a battle, does not open the
    // calendar.
    if (from == GameStateId::Bootstrap || from == GameStateId::Reload) OpenAfterPrompts();
}

void CalendarOpener::OpenAfterPrompts() {
    if (!waiting_.expired() || !IsWanted()) return;
    // A token that the queued prompt owns. While it lives, no second prompt is queued; if the
    // queue drops the prompt, the token goes with it, and no flag has to be reset.
    auto waiting = std::make_shared<char>();
    waiting_ = waiting;
    GameManager::Instance()->PromptManager()->EnqueuePrompt([waiting = std::move(waiting)]() mutable {
        // From here on the open popup itself keeps IsWanted false.
        waiting.reset();
        return Open();
    });
}

bool CalendarOpener::IsWanted() {
    const auto* shown = UI::PopupManager::Instance()->GetPopupsHolder().GetInChildren<AttendanceRewardsPopup>();
    if (shown && shown->IsOpen()) return false;  // it shows the new day itself
    return GameManager::Instance()->GameStateManager()->CurrentGameState().StateId() == GameStateId::Dashboard &&
           AttendanceRewardsManager::Instance().HasRewardToClaim();
}

Promise<> CalendarOpener::Open() {
    if (!IsWanted()) return Promise<>::Resolved();
    const Promise<> closed;
    // The prompt counts as finished when the calendar has closed, not when it has opened.
    UI::OpenPopup<AttendanceRewardsPopup>().SetCloseFinished([closed] { closed.Resolve(); });
    return closed;
}

}  // namespace Qarn
