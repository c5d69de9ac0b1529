#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/files/AssetFiles.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace Engine {

// The glyphs of one font.
class FontFile {
public:
    static constexpr AssetFiles Files{"font", "fonts/", ""};
    // Throws if the file is damaged.
    static std::shared_ptr<FontFile> ReadAsset(const std::string& name);

    explicit FontFile(const std::filesystem::path& path);
    FontFile(const FontFile&) = delete;
    ~FontFile();

    bool Has(char32_t character) const;
    // For HarfBuzz, which then counts so many units in an em, the font's size.
    static constexpr int UnitsPerEm = 4096;
    hb_font_t* Shaper() const { return shaper_; }
    // How far its glyphs have to be raised until its letters stand on the line, as those of most fonts do. In ems.
    float Lift() const { return lift_; }

    struct Drawing {
        int left = 0, bottom = 0;  // seen from where the glyph stands
        int width = 0, height = 0;
        std::vector<std::uint8_t> coverage;  // of each pixel, the lowest row first
    };
    static constexpr int PixelsPerEm = 48;
    Drawing Draw(std::uint32_t glyph) const;

private:
    bool HasGlyphFor(char32_t character) const;

    hb_font_t* shaper_ = nullptr;  // holds the file's bytes, which the face reads, too
    FT_FaceRec_* face_ = nullptr;
    float lift_ = 0;
    mutable std::unordered_map<char32_t, bool> characters_;  // those that were asked for
};

}  // namespace Engine
