#pragma once

#include <cstdint>

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace Qarn {

struct RewardItem;

// How a day of the calendar looks.
enum class CalendarDayState {
    Later,
    Claimed,
    Today,   // its reward is free
    Next,    // the first that the player has missed and can buy
    Missed,  // the others
};

// A day of the calendar, with its reward.
class AttendanceDayItemView final : public Engine::Component {
public:
    void Init(std::int32_t dayNumber, const RewardItem& reward);
    void Draw(CalendarDayState state);
    // Lets the stamp of a claimed day come down.
    void PlayStamp();

private:
    Engine::Color ink_;  // of the day's name on paper
};

}  // namespace Qarn
