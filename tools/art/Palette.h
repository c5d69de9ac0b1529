#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace Art {

// Colours and what replaces them: {"wood", "slate"} replaces wood by slate.
using ColorExchange = std::map<std::string, std::string, std::less<>>;

// The colours in which a drawing is rendered.
struct Coloring {
    std::string color;  // the value of "$color"
    ColorExchange exchanged{};
    bool isShaded = false;  // darker, for the far side of a figure

    bool operator==(const Coloring&) const = default;
};

// The colours of all drawings. Each has three tones: "gold-light", "gold" and "gold-dark". A line of the palette file
// has a name and its tones, or a name and the colour for which it is another name.
class Palette {
public:
    explicit Palette(const std::filesystem::path& file);

    // Replaces colour names such as "$gold-dark" in a text by "#RRGGBB".
    std::string Colored(std::string_view text, const Coloring& coloring) const;
    // Reads replacements such as "wood: slate, red: blue".
    ColorExchange ReadExchange(std::string_view text) const;

private:
    void Add(const std::string& name, std::string light, std::string middle, std::string dark);
    const std::string& Tone(std::string_view name) const;

    std::map<std::string, std::string, std::less<>> tones_;
};

}  // namespace Art
