#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/AppState.h"
#include "engine/base/Rect.h"

namespace Engine {

class FontFile;
class Material;
class Texture;

// Textures with all glyphs that were drawn so far: letters as distance fields, and emojis as pictures.
class GlyphAtlas : public AppState<GlyphAtlas> {
public:
    GlyphAtlas();
    ~GlyphAtlas();

    struct Entry {
        const Texture* page = nullptr;  // null for spaces
        Rect area;                      // relative to the glyph's origin, in ems
        Rect uv;
        bool isPicture = false;  // has its own colours
    };
    // Adds the glyph on first use. It stays as long as the app runs. Returns null if this frame has added so many
    // others that the next one has to go on: a long Chinese text would stop the game for a moment.
    const Entry* Get(const FontFile& file, std::uint32_t glyph);

    // The material that draws distance fields as letters.
    const std::shared_ptr<Material>& GetMaterial();

private:
    class Page;
    using Key = std::pair<const FontFile*, std::uint32_t>;
    struct HashOfKey {
        std::size_t operator()(const Key& key) const;
    };

    Entry Draw(const FontFile& file, std::uint32_t glyph);

    std::vector<Page> pages_;
    std::unordered_map<Key, Entry, HashOfKey> entries_;
    std::int64_t frame_ = 0;  // of the last new glyph
    int addedInFrame_ = 0;
    std::shared_ptr<Material> material_;
};

}  // namespace Engine
