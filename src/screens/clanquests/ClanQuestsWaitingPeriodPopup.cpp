/*
 * Counts down to a fixed moment and closes itself once that moment has passed. Init stores the
 * moment and draws once, and a tick each second draws again from the current clock, so a late tick
 * can't make the countdown drift.
 */
#include "screens/clanquests/ClanQuestsWaitingPeriodPopup.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "shell/Game.h"
#include "ui/PopupManager.h"
#include "ui/kit/EachSecond.h"

namespace Qarn {

ENGINE_COMPONENT(ClanQuestsWaitingPeriodPopup);

void ClanQuestsWaitingPeriodPopup::Init(std::int64_t timeInNanoSeconds) {
    timeInNanoSeconds_ = timeInNanoSeconds;
    Part<Engine::Button>("Ok").Clicked.Add(this, [this] { Close(); });
    UI::EachSecond(*this, [this] { RedrawTimerCountdown(true); });
    RedrawTimerCountdown(false);
}

void ClanQuestsWaitingPeriodPopup::RedrawTimerCountdown(bool closePopup) {
    // Whole seconds on both sides: 5'900'000'000 becomes 5, and with the clock at 3, 2 are left.
    const std::int64_t seconds = timeInNanoSeconds_ / 1'000'000'000 - Now().UnixSeconds();
    // Only the ticks may close the popup. Init draws with false, so a time that is already over
    // first shows as 0.
    if (seconds <= 0 && closePopup) return Close();
    Part<Engine::Label>("Message").SetKey({"UI_CLANLAYER_QUESTS_WAITING_PERIOD_TIME_LABEL_%@"},
                                          {FormatUtils::FormatSeconds(std::max<std::int64_t>(seconds, 0))});
}

ClanQuestsWaitingPeriodPopup& OpenClanQuestsWaitingPeriodPopup(std::int64_t timeInNanoSeconds) {
    return UI::OpenPopup<ClanQuestsWaitingPeriodPopup>(timeInNanoSeconds);
}

}  // namespace Qarn
