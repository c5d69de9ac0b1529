/*
 * Opens a font file for two libraries that share its bytes: HarfBuzz measures glyphs, and FreeType
 * renders them. Has answers from a cache and otherwise asks HarfBuzz, while Draw loads a glyph
 * into FreeType's slot and copies it out, lowest row first. Coloured pictures take a path of their
 * own, which halves their size.
 */
#include "engine/text/FontFile.h"

#include <ft2build.h>
#include <hb.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <stdexcept>

#include "engine/App.h"
#include "engine/files/Assets.h"
#include FT_FREETYPE_H

namespace Engine {

namespace {

constexpr int PixelsPerEm = 48;

// Started on first use and shared by all font files. If the start fails, the next call tries
// again.
FT_Library FreeType() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) throw std::runtime_error("FreeType doesn't start");
        return made;
    }();
    return library;
}

}  // namespace

std::shared_ptr<FontFile> FontFile::ReadAsset(const std::string& name) {
    const auto path = Assets::FindFile(Files.PathOf(name));
    if (!path) return nullptr;
    const auto file = std::make_shared<FontFile>(*path);
    App::Own(file);  // glyphs of texts refer to it without owning it
    return file;
}

FontFile::FontFile(const std::filesystem::path& path) {
    // The file is mapped into memory, so that only the needed parts are read: a Chinese font has 20 MB.
    hb_blob_t* bytes = hb_blob_create_from_file(path.c_str());
    unsigned size = 0;
    const char* data = hb_blob_get_data(bytes, &size);
    hb_face_t* face = hb_face_create(bytes, 0);
    shaper_ = hb_font_create(face);
    hb_font_set_scale(shaper_, UnitsPerEm, UnitsPerEm);
    // These calls only give up our references. The shaper holds the face, and that holds the
    // bytes.
    hb_face_destroy(face);
    hb_blob_destroy(bytes);

    if (FT_New_Memory_Face(FreeType(), reinterpret_cast<const FT_Byte*>(data), size, 0, &face_)) {
        // The destructor doesn't run when a constructor throws, so the shaper has to be released
        // here.
        hb_font_destroy(shaper_);
        throw std::runtime_error("the font '" + path.filename().string() + "' is damaged");
    }
    // Fonts with coloured pictures have them in a single size.
    if (FT_Set_Pixel_Sizes(face_, 0, PixelsPerEm)) FT_Select_Size(face_, 0);

    hb_codepoint_t letter;
    hb_glyph_extents_t extents;
    if (hb_font_get_nominal_glyph(shaper_, 'H', &letter) && hb_font_get_glyph_extents(shaper_, letter, &extents)) {
        // The height is negative in HarfBuzz, so the sum is the lower end of the H. If that is at
        // -200 units, glyphs have to go up by 200 / 4096 = 0.049 ems.
        baselineOffset_ = -static_cast<float>(extents.y_bearing + extents.height) / UnitsPerEm;
    }
}

FontFile::~FontFile() {
    // FreeType reads the bytes that the shaper keeps alive, so its face has to go first.
    FT_Done_Face(face_);
    hb_font_destroy(shaper_);
}

bool FontFile::Has(char32_t character) const {
    // One lookup both finds a known result and makes room for a new one.
    const auto [entry, isNew] = characters_.try_emplace(character);
    if (isNew) entry->second = HasGlyphFor(character);
    return entry->second;
}

// Invisible characters need no glyph. Some fonts claim to have characters whose glyphs are empty.
bool FontFile::HasGlyphFor(char32_t character) const {
    // Counting these as present keeps Font::FindFile from searching other files for a joiner or a
    // similar character.
    if (u_hasBinaryProperty(character, UCHAR_DEFAULT_IGNORABLE_CODE_POINT)) return true;
    hb_codepoint_t glyph;
    hb_glyph_extents_t extents;
    if (!hb_font_get_nominal_glyph(shaper_, character, &glyph)) return false;
    // Spaces and the like need only an entry in the font, visible characters also a glyph with
    // some width.
    return !u_isgraph(character) || (hb_font_get_glyph_extents(shaper_, glyph, &extents) && extents.width != 0);
}

FontFile::Drawing FontFile::Draw(std::uint32_t glyph) const {
    // A glyph that can't be loaded gives an empty drawing, like one without pixels.
    if (FT_Load_Glyph(face_, glyph, FT_LOAD_RENDER | FT_LOAD_NO_HINTING | FT_LOAD_COLOR)) return {};
    // The face has a single slot, which the next load overwrites. That's why the pixels are
    // copied.
    const FT_GlyphSlot slot = face_->glyph;
    const FT_Bitmap& bitmap = slot->bitmap;
    if (bitmap.pixel_mode == FT_PIXEL_MODE_BGRA) return DrawInColor();
    Drawing drawing{.left = slot->bitmap_left,
                    .bottom = slot->bitmap_top - static_cast<int>(bitmap.rows),
                    .width = static_cast<int>(bitmap.width),
                    .height = static_cast<int>(bitmap.rows),
                    .pixelsPerEm = PixelsPerEm,
                    .colors = {},
                    .coverage = {}};
    // FreeType's first row is the top one here. Rows can be padded, so the pitch and not the width
    // leads to the next.
    for (int row = drawing.height - 1; row >= 0; --row) {
        const unsigned char* first = bitmap.buffer + row * bitmap.pitch;
        drawing.coverage.insert(drawing.coverage.end(), first, first + drawing.width);
    }
    return drawing;
}

// Returns the loaded picture at half its size, which is still larger than texts are shown.
FontFile::Drawing FontFile::DrawInColor() const {
    const FT_GlyphSlot slot = face_->glyph;
    const FT_Bitmap& bitmap = slot->bitmap;
    // An odd last row or column is dropped: 137 pixels become 68. The pixels per em are halved
    // too, so the size in ems stays the same.
    Drawing drawing{.left = slot->bitmap_left / 2,
                    .bottom = (slot->bitmap_top - static_cast<int>(bitmap.rows)) / 2,
                    .width = static_cast<int>(bitmap.width) / 2,
                    .height = static_cast<int>(bitmap.rows) / 2,
                    .pixelsPerEm = face_->size->metrics.y_ppem / 2.0f,
                    .colors = {},
                    .coverage = {}};
    for (int row = drawing.height - 1; row >= 0; --row) {
        const unsigned char* upper = bitmap.buffer + 2 * row * bitmap.pitch;
        const unsigned char* lower = upper + bitmap.pitch;
        for (int x = 0; x < drawing.width; ++x) {
            const auto average = [&](int channel) {
                // Two neighbouring pixels take 8 bytes: for x = 3 and channel 2 these are bytes 26
                // and 30.
                const int left = 8 * x + channel, right = left + 4;
                // Adding 2 rounds to the nearest: a sum of 11 gives 3. Colours are premultiplied,
                // so they can be averaged without weighting them by alpha.
                return static_cast<std::uint8_t>((upper[left] + upper[right] + lower[left] + lower[right] + 2) / 4);
            };
            drawing.colors.push_back({average(2), average(1), average(0), average(3)});  // stored as blue, green, red
        }
    }
    return drawing;
}

}  // namespace Engine
