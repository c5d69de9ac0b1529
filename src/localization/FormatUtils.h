#pragma once

#include <cstdint>

#include "engine/base/TimeSpan.h"
#include "engine/text/Markup.h"

namespace Qarn {

// Durations in the player's language.
class FormatUtils {
public:
    // Returns the largest unit that isn't zero and the one below it, such as "2d 5h", or only the largest. What is
    // smaller isn't rounded.
    static Engine::Markup FormatTimeSpan(Engine::TimeSpan span, bool singleUnit = false);
    static Engine::Markup FormatSeconds(std::int64_t seconds, bool singleUnit = false) {
        return FormatTimeSpan(Engine::TimeSpan(seconds * Engine::TimeSpan::TicksPerSecond), singleUnit);
    }
};

}  // namespace Qarn
