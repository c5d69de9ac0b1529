#pragma once

#include <cstdint>

#include "engine/base/Rect.h"

namespace Engine {

class FontFile;
class Texture;

// The glyphs that have been shown so far, as distance fields side by side in a few textures.
class GlyphAtlas {
public:
    struct Entry {
        const Texture* page = nullptr;  // none for blanks
        Rect area;                      // seen from where the glyph stands, in ems
        Rect uv;
    };
    // Draws the glyph when it is first needed. It stays as long as the app runs.
    static const Entry& Find(const FontFile& file, std::uint32_t glyph);
};

}  // namespace Engine
