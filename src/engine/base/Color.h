#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    friend bool operator==(const Color&, const Color&) = default;
};

// Four bytes, as textures and vertices have them.
struct Color32 {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    friend bool operator==(Color32, Color32) = default;
};

// A channel outside 0 to 1 becomes the nearest byte; a half becomes the even one.
Color32 ToColor32(const Color& color);
Color ToColor(Color32 color);

// One tinted with the other.
constexpr Color32 operator*(Color32 a, Color32 b) {
    const auto channel = [](int a, int b) { return static_cast<std::uint8_t>((a * b + 127) / 255); };
    return {channel(a.r, b.r), channel(a.g, b.g), channel(a.b, b.b), channel(a.a, b.a)};
}

// "#RRGGBBAA"
std::string ToText(const Color& color);
// Reads that, and "#RRGGBB" as opaque.
std::optional<Color> ParseColor(std::string_view text);

// The opacity of whatever has a colour, which stays otherwise, or only an alpha: renderers, parts of the UI, canvas
// groups.
float GetAlpha(const auto& shown) {
    if constexpr (requires { shown.Alpha(); }) {
        return shown.Alpha();
    } else {
        return shown.GetColor().a;
    }
}
void SetAlpha(auto& shown, float alpha) {
    if constexpr (requires { shown.SetAlpha(alpha); }) {
        shown.SetAlpha(alpha);
    } else {
        Color color = shown.GetColor();
        color.a = alpha;
        shown.SetColor(color);
    }
}

}  // namespace Engine
