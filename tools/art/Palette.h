#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace Art {

// How a drawing is coloured where its file leaves that open, and where its colours are exchanged.
struct Coloring {
    std::string color;                                            // what "$color" stands for
    std::map<std::string, std::string, std::less<>> exchanged{};  // {"wood", "slate"} shows slate in place of wood
    bool isShaded = false;                                        // as on the far side of a figure

    bool operator==(const Coloring&) const = default;
};

// The colours of all drawings. Each has three tones: "gold-light", "gold" and "gold-dark". A line of the file has a
// name and these tones, or a second name for a colour and that colour.
class Palette {
public:
    explicit Palette(const std::filesystem::path& file);

    // The text with every "$gold-dark" written out as "#RRGGBB".
    std::string Colored(std::string_view text, const Coloring& coloring) const;
    // Adds exchanges to a list, from "wood: slate, red: blue".
    void ReadExchange(std::string_view text, std::map<std::string, std::string, std::less<>>& exchanged) const;

private:
    void Add(const std::string& name, std::string light, std::string middle, std::string dark);
    const std::string& Tone(std::string_view name) const;

    std::map<std::string, std::string, std::less<>> tones_;
};

}  // namespace Art
