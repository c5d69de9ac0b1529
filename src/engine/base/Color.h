#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Channels from 0 to 1, without premultiplied alpha.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    friend bool operator==(const Color&, const Color&) = default;
};

// A colour with 8 bits for each channel, as in textures and vertices.
struct Color32 {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    friend bool operator==(Color32, Color32) = default;
};

// Clamps each channel to 0 to 255, and rounds halves to even.
Color32 ToColor32(const Color& color);
Color ToColor(Color32 color);

// Multiplies channel by channel: tints one colour with the other.
constexpr Color32 operator*(Color32 a, Color32 b) {
    const auto channel = [](int a, int b) { return static_cast<std::uint8_t>((a * b + 127) / 255); };
    return {channel(a.r, b.r), channel(a.g, b.g), channel(a.b, b.b), channel(a.a, b.a)};
}

// "#RRGGBBAA"
std::string ToText(const Color& color);
// Reads "#RRGGBBAA" and "#RRGGBB", which is opaque. None for other texts.
std::optional<Color> ParseColor(std::string_view text);

// Alpha of anything that has Alpha() or GetColor(): renderers, UI graphics, canvas groups. SetAlpha keeps red, green
// and blue.
float GetAlpha(const auto& target) {
    if constexpr (requires { target.Alpha(); }) {
        return target.Alpha();
    } else {
        return target.GetColor().a;
    }
}
void SetAlpha(auto& target, float alpha) {
    if constexpr (requires { target.SetAlpha(alpha); }) {
        target.SetAlpha(alpha);
    } else {
        Color color = target.GetColor();
        color.a = alpha;
        target.SetColor(color);
    }
}

}  // namespace Engine
