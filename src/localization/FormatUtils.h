#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Format.h"
#include "engine/base/TimeSpan.h"
#include "engine/text/Markup.h"
#include "localization/GameLanguage.h"

namespace Qarn {

// Numbers and durations in the player's language.
class FormatUtils {
public:
    // Returns "1,250.5" in English, "1.250,5" in German and "1 250,5" in French. Texts with arguments do this by
    // themselves.
    static std::string FormatNumber(const Engine::FormatArgument& number);
    // The same for a number that is a text already: "1250.5".
    static std::string FormatNumber(std::string_view number, GameLanguage language);

    // Returns the largest unit that isn't zero and the one below it, such as "2d 5h", or only the largest. What is
    // smaller isn't rounded.
    static Engine::Markup FormatTimeSpan(Engine::TimeSpan span, bool singleUnit = false);
    static Engine::Markup FormatSeconds(std::int64_t seconds, bool singleUnit = false) {
        return FormatTimeSpan(Engine::TimeSpan(seconds * Engine::TimeSpan::TicksPerSecond), singleUnit);
    }
};

}  // namespace Qarn
