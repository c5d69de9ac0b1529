#include "art/Palette.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <vector>

#include "engine/base/Names.h"
#include "engine/files/AtomicFile.h"

namespace Art {

Palette::Palette(const std::filesystem::path& file) {
    const auto text = Engine::ReadFile(file);
    if (!text) throw std::runtime_error("there is no palette " + file.string());
    std::istringstream lines(*text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string name, light, middle, dark;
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

std::string Palette::Colored(std::string_view text) const {
    std::string colored;
    while (true) {
        const auto [before, after] = Engine::Cut(text, '$');
        colored += before;
        if (before.size() == text.size()) return colored;
        const auto end =
            std::find_if_not(after.begin(), after.end(), [](char c) { return c == '-' || (c >= 'a' && c <= 'z'); });
        const std::string_view name(after.begin(), end);
        colored += Tone(name);
        text = after.substr(name.size());
    }
}

const std::string& Palette::Tone(std::string_view name) const {
    const auto found = tones_.find(name);
    if (found != tones_.end()) return found->second;
    std::vector<std::string_view> names;
    for (const auto& [known, tone] : tones_) names.push_back(known);
    throw std::runtime_error(Engine::UnknownNameMessage("colour", name, names));
}

}  // namespace Art
