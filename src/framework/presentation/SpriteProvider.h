#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/draw/Sprite.h"

namespace Brimwick {

// Gives drawings by name, wherever they come from. Templates name a sheet, or several: "ui", "attributes, ui".
class SpriteProvider {
public:
    virtual ~SpriteProvider() = default;

    // None if it has no such drawing.
    virtual Engine::Sprite GetSprite(std::string_view spriteName) const = 0;
    virtual bool ContainsSprite(std::string_view spriteName) const = 0;
};

// One sheet. Its pictures stay in memory as long as anybody uses one of its drawings.
class SpriteSheet final : public SpriteProvider {
public:
    SpriteSheet() = default;
    explicit SpriteSheet(std::string sheet) : sheet_(std::move(sheet)) {}

    Engine::Sprite GetSprite(std::string_view spriteName) const override;
    bool ContainsSprite(std::string_view spriteName) const override { return static_cast<bool>(GetSprite(spriteName)); }

private:
    std::string sheet_;
};

// Drawings that lie on several sheets.
class MultiSpriteSheetSpriteProvider final : public SpriteProvider {
public:
    // Where sheets share a name, the first has it.
    explicit MultiSpriteSheetSpriteProvider(const std::vector<std::string>& sheets);

    Engine::Sprite GetSprite(std::string_view spriteName) const override;
    bool ContainsSprite(std::string_view spriteName) const override { return spriteTextureMap_.Contains(spriteName); }

private:
    Engine::OrderedMap<std::string, std::string> spriteTextureMap_;  // from a drawing's name to its sheet
};

// Just these drawings.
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
// "ui/star, ui/coin", or all drawings of a sheet: "ui".
void ReadText(std::string_view text, SpriteCollection& collection);

}  // namespace Brimwick
