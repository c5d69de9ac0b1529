/*
 * Finds sprites by name in one sheet, in several sheets or in a fixed list, and reads these
 * providers from text. The sheet providers build a path "sheet/name" for each lookup, while a
 * collection searches the sprites that it holds. The readers check sheet names before they assign,
 * so an unknown sheet throws and leaves the target unchanged.
 */
#include "framework/presentation/SpriteProvider.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Text.h"
#include "framework/Logging.h"

namespace Brimwick {

using Engine::Sprite;

namespace {

std::vector<std::string> SplitList(std::string_view text) {
    std::vector<std::string> items;
    // Trimming allows spaces around the commas: "attributes, ui" gives "attributes" and "ui".
    for (std::string_view item : Engine::Split(text, ',')) items.emplace_back(Engine::Trim(item));
    return items;
}

void RequireSheet(const std::string& sheet) {
    if (Sprite::InSheet(sheet).empty()) throw std::invalid_argument("there is no sheet '" + sheet + '\'');
}

}  // namespace

Sprite SpriteSheet::GetSprite(std::string_view spriteName) const {
    return Sprite::Find(sheet_ + '/' + std::string(spriteName));
}

MultiSpriteSheetSpriteProvider::MultiSpriteSheetSpriteProvider(const std::vector<std::string>& sheets) {
    for (const std::string& sheet : sheets) {
        for (const Sprite& sprite : Sprite::InSheet(sheet)) {
            // Stores the sheet's name and not the sprite, so the map itself keeps no sprite in
            // use. If "ui" and then "attributes" have a "star", it stays mapped to "ui".
            if (!spriteTextureMap_.Contains(sprite->name)) spriteTextureMap_.Add(sprite->name, sheet);
        }
    }
}

Sprite MultiSpriteSheetSpriteProvider::GetSprite(std::string_view spriteName) const {
    const std::string* sheet = spriteTextureMap_.Find(spriteName);
    return sheet ? Sprite::Find(*sheet + '/' + std::string(spriteName)) : Sprite();
}

const Sprite* SpriteCollection::Find(std::string_view spriteName) const {
    // Searches in list order, so the first of several sprites with the same name wins. The
    // returned pointer points into sprites_ and mustn't be kept when the collection is reassigned.
    const auto found = std::ranges::find(sprites_, spriteName, [](const Sprite& sprite) { return sprite->name; });
    return found == sprites_.end() ? nullptr : &*found;
}

Sprite SpriteCollection::GetSprite(std::string_view spriteName) const {
    const Sprite* sprite = Find(spriteName);
    Logging::AssertFormat(sprite, "Failed to get sprite {0} from sprite collection", spriteName);
    return sprite ? *sprite : Sprite();
}

void ReadText(std::string_view text, SpriteSheet& sheet) {
    RequireSheet(std::string(text));
    sheet = SpriteSheet(std::string(text));
}

void ReadText(std::string_view text, std::shared_ptr<const SpriteProvider>& provider) {
    const std::vector<std::string> sheets = SplitList(text);
    for (const std::string& sheet : sheets) RequireSheet(sheet);
    if (sheets.size() == 1) {
        provider = std::make_shared<SpriteSheet>(sheets[0]);
    } else {
        provider = std::make_shared<MultiSpriteSheetSpriteProvider>(sheets);
    }
}

void ReadText(std::string_view text, SpriteCollection& collection) {
    std::vector<Sprite> sprites;
    for (const std::string& item : SplitList(text)) {
        // A sprite path is tried first, so "ui/star" adds one sprite. "ui" isn't found as a sprite
        // and adds the whole sheet, and an item that is neither throws.
        if (const Sprite sprite = Sprite::Find(item)) {
            sprites.push_back(sprite);
            continue;
        }
        RequireSheet(item);
        const std::vector<Sprite> all = Sprite::InSheet(item);
        sprites.insert(sprites.end(), all.begin(), all.end());
    }
    collection = SpriteCollection(std::move(sprites));
}

}  // namespace Brimwick
