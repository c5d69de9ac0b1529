#pragma once

#include <cstdint>

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Tells a new member how long they have to wait for the clan's quests. It closes when the time is over.
class ClanQuestsWaitingPeriodPopup final : public CustomClosablePopup {
public:
    // The time is in nanoseconds since 1970, on the clan server's clock.
    void Init(std::int64_t timeInNanoSeconds);

private:
    void RedrawTimerCountdown(bool closePopup);

    std::int64_t timeInNanoSeconds_ = 0;
};

ClanQuestsWaitingPeriodPopup& OpenClanQuestsWaitingPeriodPopup(std::int64_t timeInNanoSeconds);

}  // namespace Qarn
