/*
 * Converts hexadecimal digits to color channels from 0 to 1. TryParseHtmlString derives the
 * notation from the text's length alone, and turns the exception for a bad digit into an empty
 * result.
 */
#include "framework/ColorUtilityNoEngine.h"

#include <stdexcept>
#include <string>

#include "engine/base/Numbers.h"

namespace Brimwick {

int ColorUtilityNoEngine::ConvertHexadecimalToInt(char digit) {
    if (const auto value = Engine::ParseHexadecimal({&digit, 1})) return static_cast<int>(*value);
    throw std::invalid_argument(std::string("Invalid hexadecimal digit ") + digit);
}

float ColorUtilityNoEngine::ConvertHexadecimalToFloat(char digit) {
    return ConvertHexadecimalToInt(digit) * 0.06666667f;
}

float ColorUtilityNoEngine::ConvertHexadecimalPairToFloat(char high, char low) {
    // A pair is at most 255, so the factor is about 1/255: "80" is 128 and gives about 0.502.
    return (ConvertHexadecimalToInt(high) * 16 + ConvertHexadecimalToInt(low)) * 0.003921569f;
}

std::optional<Engine::Color> ColorUtilityNoEngine::TryParseHtmlString(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    const bool hasPairs = text.size() == 6 || text.size() == 8;
    if (!hasPairs && text.size() != 3 && text.size() != 4) return std::nullopt;

    const auto channel = [&](std::size_t index) {
        if (!hasPairs) return ConvertHexadecimalToFloat(text[index]);
        return ConvertHexadecimalPairToFloat(text[2 * index], text[2 * index + 1]);
    };
    // Only the lengths with a fourth channel, 4 and 8, are divisible by 4. Without one, alpha is
    // 1.
    const bool hasAlpha = text.size() % 4 == 0;
    try {
        return Engine::Color{channel(0), channel(1), channel(2), hasAlpha ? channel(3) : 1};
    } catch (const std::invalid_argument&) {
        return std::nullopt;
    }
}

}  // namespace Brimwick
