#pragma once

#include <string>
#include <string_view>

#include "engine/base/Color.h"
#include "engine/base/Format.h"
#include "engine/base/TimeSpan.h"

namespace Brimwick {

// Formats amounts, durations and coloured text for the UI.
class FormatUtils {
public:
    static constexpr const char* COLORED_STR = "<color=#{0}>{1}</color>";
    static constexpr const char* SLASH_WITHOUT_SPACING_STR = "{0}/{1}";
    static constexpr const char* SLASH_WITH_SPACING_STR = "{0} / {1}";

    // Returns rich text that shows the value in the colour.
    static std::string ColoredFormat(const Engine::Color& color, const Engine::FormatArgument& value);
    // Returns "3/10", or "3 / 10" with spacing.
    static std::string SlashFormat(const Engine::FormatArgument& first, const Engine::FormatArgument& second,
                                   bool hasSpacing);

    // Returns the largest unit that isn't zero and the one below it: "2d 5h", or "2 d 5 h" with spacing.
    static std::string DurationFormat(Engine::TimeSpan duration, bool hasSpacing, std::string_view days,
                                      std::string_view hours, std::string_view minutes, std::string_view seconds);
    // The format of one number with its unit.
    static const char* DurationComponentFormatProvider(bool hasSpacing) { return hasSpacing ? "{0} {1}" : "{0}{1}"; }
};

}  // namespace Brimwick
