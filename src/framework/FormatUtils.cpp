/*
 * Builds UI strings by filling fixed patterns with values. For durations it picks at most two
 * neighboring units, using arrays of numbers and unit names that must keep the same order, from
 * days to seconds.
 */
#include "framework/FormatUtils.h"

namespace Brimwick {

std::string FormatUtils::ColoredFormat(const Engine::Color& color, const Engine::FormatArgument& value) {
    // The first character is dropped because COLORED_STR has its own "#".
    return Engine::Format(COLORED_STR, Engine::ToText(color).substr(1), value);
}

std::string FormatUtils::SlashFormat(const Engine::FormatArgument& first, const Engine::FormatArgument& second,
                                     bool hasSpacing) {
    return Engine::Format(hasSpacing ? SLASH_WITH_SPACING_STR : SLASH_WITHOUT_SPACING_STR, first, second);
}

std::string FormatUtils::DurationFormat(Engine::TimeSpan duration, bool hasSpacing, std::string_view days,
                                        std::string_view hours, std::string_view minutes, std::string_view seconds) {
    const int numbers[] = {duration.Days(), duration.Hours(), duration.Minutes(), duration.Seconds()};
    const std::string_view units[] = {days, hours, minutes, seconds};
    const auto component = [&](int unit) {
        return Engine::Format(DurationComponentFormatProvider(hasSpacing), numbers[unit], units[unit]);
    };

    constexpr int Seconds = 3;
    // The search stops at seconds at the latest, so a zero duration still shows "0s".
    int largest = 0;
    while (largest < Seconds && numbers[largest] < 1) ++largest;
    // Only the next unit is considered: 2 days, 0 hours and 5 minutes give just "2d".
    const bool hasMore = largest < Seconds && numbers[largest + 1] >= 1;
    return hasMore ? component(largest) + ' ' + component(largest + 1) : component(largest);
}

}  // namespace Brimwick
