#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace Art {

// The colours in which a drawing is rendered.
struct Coloring {
    std::string color;                                            // the value of "$color"
    std::map<std::string, std::string, std::less<>> exchanged{};  // {"wood", "slate"} replaces wood by slate
    bool isShaded = false;                                        // darker, for the far side of a figure

    bool operator==(const Coloring&) const = default;
};

// The colours of all drawings. Each has three tones: "gold-light", "gold" and "gold-dark". A line of the palette file
// has a name and its tones, or a name and the colour for which it is another name.
class Palette {
public:
    explicit Palette(const std::filesystem::path& file);

    // Replaces colour names such as "$gold-dark" in a text by "#RRGGBB".
    std::string Colored(std::string_view text, const Coloring& coloring) const;
    // Reads replacements such as "wood: slate, red: blue", and adds them to the map.
    void ReadExchange(std::string_view text, std::map<std::string, std::string, std::less<>>& exchanged) const;

private:
    void Add(const std::string& name, std::string light, std::string middle, std::string dark);
    const std::string& Tone(std::string_view name) const;

    std::map<std::string, std::string, std::less<>> tones_;
};

}  // namespace Art
