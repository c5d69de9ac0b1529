#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace Art {

// The colours of all drawings. Each has three tones: "gold-light", "gold" and "gold-dark". A line of the file has a
// name and these tones, or a second name for a colour and that colour.
class Palette {
public:
    explicit Palette(const std::filesystem::path& file);

    // The text with every "$gold-dark" written out as "#RRGGBB".
    std::string Colored(std::string_view text) const;

private:
    void Add(const std::string& name, std::string light, std::string middle, std::string dark);
    const std::string& Tone(std::string_view name) const;

    std::map<std::string, std::string, std::less<>> tones_;
};

}  // namespace Art
