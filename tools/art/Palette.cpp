/*
 * Keeps a map from full tone names, such as "gold-dark", to colour values, and replaces the names
 * after each '$' in a text by them. The constructor resolves a line that names another colour at
 * once, by copying its three tones, so that colour has to be defined further up in the file. An
 * unknown name throws, with the known names passed on for the message.
 */
#include "art/Palette.h"

#include <fmt/format.h>

#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <vector>

#include "engine/base/Names.h"
#include "engine/base/Text.h"
#include "engine/files/AtomicFile.h"

namespace Art {

namespace {

// Returns "-dark" for "gold-dark", and nothing for "gold".
std::string_view ToneOf(std::string_view name) {
    for (const std::string_view tone : {"-light", "-dark"}) {
        if (name.ends_with(tone)) return tone;
    }
    return {};
}

// Mixes three quarters of a colour with one quarter of another.
std::string Shaded(std::string_view color, std::string_view shadow) {
    std::string shaded = "#";
    // These are the positions of the red, green and blue digits in "#RRGGBB".
    for (const std::size_t at : {1, 3, 5}) {
        const auto channel = [at](std::string_view text) {
            return std::stoi(std::string(text.substr(at, 2)), nullptr, 16);
        };
        // For C8 (200) over 20 (32), this is (600 + 32) / 4 = 158, or 9E.
        shaded += fmt::format("{:02X}", (3 * channel(color) + channel(shadow)) / 4);
    }
    return shaded;
}

}  // namespace

Palette::Palette(const std::filesystem::path& file) {
    const auto text = Engine::ReadFile(file);
    if (!text) throw std::runtime_error("there is no palette " + file.string());
    std::istringstream lines(*text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string name, light, middle, dark;
        // Skips comments, empty lines and names without a value.
        if (!(words >> name >> light) || name.starts_with('#')) continue;
        if (words >> middle >> dark) {
            Add(name, light, middle, dark);
        } else {
            const std::string& other = light;
            Add(name, Tone(other + "-light"), Tone(other), Tone(other + "-dark"));
        }
    }
}

void Palette::Add(const std::string& name, std::string light, std::string middle, std::string dark) {
    tones_[name + "-light"] = std::move(light);
    tones_[name] = std::move(middle);
    tones_[name + "-dark"] = std::move(dark);
}

std::string Palette::Colored(std::string_view text, const Coloring& coloring) const {
    std::string colored;
    while (true) {
        const auto [before, after] = Engine::SplitOnce(text, '$');
        colored += before;
        // Nothing was split off, so there is no '$' left and the rest of the text has been copied.
        if (before.size() == text.size()) return colored;
        // A name ends at the first character that is neither a lowercase letter nor a hyphen, so a
        // digit or a semicolon ends it too.
        const auto end =
            std::find_if_not(after.begin(), after.end(), [](char c) { return c == '-' || (c >= 'a' && c <= 'z'); });
        const std::string_view name(after.begin(), end);
        text = after.substr(name.size());

        const std::string_view tone = ToneOf(name);
        std::string_view color = name.substr(0, name.size() - tone.size());
        // The tone was cut off before, so "$color-dark" with the colour "red" becomes "red-dark".
        if (color == "color") color = coloring.color;
        // Looks up the name without its tone, so one replacement changes all three tones. It comes
        // after "$color" is resolved, so that this is exchanged as well. The result isn't looked
        // up again, and therefore "red: blue, blue: red" swaps the two.
        const auto exchange = coloring.exchanged.find(color);
        if (exchange != coloring.exchanged.end()) color = exchange->second;
        const std::string& value = Tone(fmt::format("{}{}", color, tone));
        colored += coloring.isShaded ? Shaded(value, Tone("ink")) : value;
    }
}

ColorExchange Palette::ReadExchange(std::string_view text) const {
    ColorExchange exchanged;
    for (const std::string_view pair : Engine::Split(text, ',')) {
        const auto [from, to] = Engine::SplitOnce(pair, ':');
        const std::string_view old = Engine::Trim(from), replacement = Engine::Trim(to);
        if (old.empty() || replacement.empty())
            throw std::runtime_error("colours are exchanged by \"OLD: NEW, OLD: NEW\"");
        Tone(old), Tone(replacement);  // throws if one of them isn't a colour
        // If a colour is replaced twice, the last replacement counts.
        exchanged.insert_or_assign(std::string(old), std::string(replacement));
    }
    return exchanged;
}

const std::string& Palette::Tone(std::string_view name) const {
    const auto found = tones_.find(name);
    if (found != tones_.end()) return found->second;
    std::vector<std::string_view> names;
    for (const auto& [known, tone] : tones_) names.push_back(known);
    throw std::runtime_error(Engine::UnknownNameMessage("colour", name, names));
}

}  // namespace Art
