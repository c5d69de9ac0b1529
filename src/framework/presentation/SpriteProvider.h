#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/draw/Sprite.h"

namespace Brimwick {

// Interface of something that finds sprites by name. Templates name one sprite sheet or several: "ui", "attributes,
// ui".
class SpriteProvider {
public:
    virtual ~SpriteProvider() = default;

    // Returns an empty sprite if there is none of this name.
    virtual Engine::Sprite GetSprite(std::string_view spriteName) const = 0;
    virtual bool ContainsSprite(std::string_view spriteName) const = 0;
};

// The sprites of one sheet. Its textures stay loaded only as long as one of its sprites is in use.
class SpriteSheet final : public SpriteProvider {
public:
    SpriteSheet() = default;
    explicit SpriteSheet(std::string sheet) : sheet_(std::move(sheet)) {}

    const std::string& Name() const { return sheet_; }
    Engine::Sprite GetSprite(std::string_view spriteName) const override;
    bool ContainsSprite(std::string_view spriteName) const override { return static_cast<bool>(GetSprite(spriteName)); }

private:
    std::string sheet_;
};

// The sprites of several sheets.
class MultiSpriteSheetSpriteProvider final : public SpriteProvider {
public:
    // If several sheets have a sprite of the same name, the first sheet's is used.
    explicit MultiSpriteSheetSpriteProvider(const std::vector<std::string>& sheets);

    Engine::Sprite GetSprite(std::string_view spriteName) const override;
    bool ContainsSprite(std::string_view spriteName) const override { return spriteTextureMap_.Contains(spriteName); }

private:
    Engine::OrderedMap<std::string, std::string> spriteTextureMap_;  // sheets by sprite name
};

// A list of sprites, which stay loaded.
class SpriteCollection final : public SpriteProvider {
public:
    SpriteCollection() = default;
    explicit SpriteCollection(std::vector<Engine::Sprite> sprites) : sprites_(std::move(sprites)) {}

    Engine::Sprite GetSprite(std::string_view spriteName) const override;
    bool ContainsSprite(std::string_view spriteName) const override { return Find(spriteName) != nullptr; }
    const Engine::Sprite& GetSpriteByIndex(int index) const { return sprites_.at(index); }

private:
    const Engine::Sprite* Find(std::string_view spriteName) const;

    std::vector<Engine::Sprite> sprites_;
};

void ReadText(std::string_view text, SpriteSheet& sheet);
void ReadText(std::string_view text, std::shared_ptr<const SpriteProvider>& provider);
// Reads single sprites, "ui/star, ui/coin", or all sprites of a sheet, "ui".
void ReadText(std::string_view text, SpriteCollection& collection);

}  // namespace Brimwick
