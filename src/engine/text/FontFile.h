#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/Color.h"
#include "engine/files/AssetFiles.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace Engine {

// A font file, which shapes and draws glyphs.
class FontFile {
public:
    static constexpr AssetFiles Files{"font", "fonts/", ""};
    // Throws if the file is damaged.
    static std::shared_ptr<FontFile> ReadAsset(const std::string& name);

    explicit FontFile(const std::filesystem::path& path);
    FontFile(const FontFile&) = delete;
    ~FontFile();

    bool Has(char32_t character) const;
    // The font for HarfBuzz, which measures in these units. An em is the font size.
    static constexpr int UnitsPerEm = 4096;
    hb_font_t* Shaper() const { return shaper_; }
    // How far glyphs have to be moved up so that letters stand on the baseline, in ems. 0 for most fonts.
    float BaselineOffset() const { return baselineOffset_; }

    // A rendered glyph, the lowest row first.
    struct Drawing {
        int left = 0, bottom = 0;  // relative to the glyph's origin, in pixels
        int width = 0, height = 0;
        float pixelsPerEm = 0;
        // Emojis have colours, which are premultiplied with alpha. Of all other glyphs only the alpha of each pixel
        // counts.
        std::vector<Color32> colors;
        std::vector<std::uint8_t> coverage;
    };
    Drawing Draw(std::uint32_t glyph) const;

private:
    bool HasGlyphFor(char32_t character) const;
    Drawing DrawInColor() const;

    hb_font_t* shaper_ = nullptr;  // owns the file's data, which face_ uses, too
    FT_FaceRec_* face_ = nullptr;
    float baselineOffset_ = 0;
    mutable std::unordered_map<char32_t, bool> characters_;  // cached results of Has
};

}  // namespace Engine
