/*
 * Converts colours between float channels, bytes and hexadecimal text, with Color32 as the step
 * between the other two.
 */
#include "engine/base/Color.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Numbers.h"

namespace Engine {

Color32 ToColor32(const Color& color) {
    const auto byte = [](float channel) {
        // Rounds first, then clamps: 0.5 gives 127.5 and so 128, while 1.2 gives 306 and so 255.
        return static_cast<std::uint8_t>(std::clamp(ToInt(RoundToEven(channel * 255)), 0, 255));
    };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

Color ToColor(Color32 color) { return {color.r / 255.0f, color.g / 255.0f, color.b / 255.0f, color.a / 255.0f}; }

std::string ToText(const Color& color) {
    const auto [r, g, b, a] = ToColor32(color);
    return fmt::format("#{:02X}{:02X}{:02X}{:02X}", r, g, b, a);
}

std::optional<Color> ParseColor(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return std::nullopt;
    const auto bits = ParseHexadecimal(text.substr(1));
    if (!bits) return std::nullopt;
    // Six digits move up to make room for an opaque alpha: "#FF8000" becomes 0xFF8000FF.
    const std::uint32_t rgba = text.size() == 7 ? *bits << 8 | 0xFF : *bits;
    const auto byte = [rgba](int shift) { return static_cast<std::uint8_t>(rgba >> shift); };
    return ToColor({byte(24), byte(16), byte(8), byte(0)});
}

}  // namespace Engine
