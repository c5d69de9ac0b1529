#pragma once

#include <optional>
#include <string_view>

#include "engine/base/Color.h"

namespace Brimwick {

// Reads colours as web pages write them.
class ColorUtilityNoEngine {
public:
    static constexpr Engine::Color DEFAULT_COLOR{};

    // Throws std::invalid_argument for what is no digit.
    static int ConvertHexadecimalToInt(char digit);
    // From 0 for "0" or "00" to 1 for "f" or "ff".
    static float ConvertHexadecimalToFloat(char digit);
    static float ConvertHexadecimalPairToFloat(char high, char low);

    // "#RGB", "#RGBA", "#RRGGBB" or "#RRGGBBAA", with or without the first character. None for anything else.
    static std::optional<Engine::Color> TryParseHtmlString(std::string_view text);
};

}  // namespace Brimwick
