#pragma once

#include <optional>
#include <string_view>

#include "engine/base/Color.h"

namespace Brimwick {

// Parses colours in the hexadecimal notation of web pages.
class ColorUtilityNoEngine {
public:
    static constexpr Engine::Color DEFAULT_COLOR{};

    // Throws std::invalid_argument if it isn't a hexadecimal digit.
    static int ConvertHexadecimalToInt(char digit);
    // These return 0 for "0" or "00", and 1 for "f" or "ff".
    static float ConvertHexadecimalToFloat(char digit);
    static float ConvertHexadecimalPairToFloat(char high, char low);

    // Parses "#RGB", "#RGBA", "#RRGGBB" or "#RRGGBBAA", where the "#" may be missing.
    static std::optional<Engine::Color> TryParseHtmlString(std::string_view text);
};

}  // namespace Brimwick
