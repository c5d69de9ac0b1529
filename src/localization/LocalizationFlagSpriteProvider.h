#pragma once

#include <string_view>

#include "framework/presentation/SpriteProvider.h"

namespace Qarn {

// The languages' flags, by the names that LocalizationManager::GetFlagSpriteName gives them.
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
