/*
 * Answers requests for flags from a single sprite sheet. Names are passed on unchanged, so they
 * have to match those in the sheet, including the prefix that GetFlagSpriteName puts before the
 * language code.
 */
#pragma once

#include <string_view>

#include "framework/presentation/SpriteProvider.h"

namespace Qarn {

// The flags of the languages. LocalizationManager::GetFlagSpriteName returns their names.
class LocalizationFlagSpriteProvider final : public Brimwick::SpriteProvider {
public:
    Engine::Sprite GetSprite(std::string_view spriteName) const override {
        return flagsSpriteSheet_.GetSprite(spriteName);
    }
    bool ContainsSprite(std::string_view spriteName) const override {
        return flagsSpriteSheet_.ContainsSprite(spriteName);
    }

private:
    Brimwick::SpriteSheet flagsSpriteSheet_{"flags"};
};

}  // namespace Qarn
