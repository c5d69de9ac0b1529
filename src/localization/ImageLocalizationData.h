#pragma once

#include "engine/draw/Sprite.h"
#include "engine/templates/FieldReader.h"
#include "framework/collections/SerializableDictionaryBase.h"
#include "localization/GameLanguage.h"

namespace Qarn {

struct ImageLocalizationDictionary : Brimwick::Collections::SerializableDictionaryBase<GameLanguage, Engine::Sprite> {};

// An image that differs between languages, for example because it contains text.
class ImageLocalizationData {
public:
    // Returns the default sprite if the language has none. That may be empty, too.
    const Engine::Sprite& GetLocalizedImage(GameLanguage language) const {
        const Engine::Sprite* sprite = imageLocDictionary_.Find(language);
        return sprite ? *sprite : defaultSprite_;
    }

    void Fields(Engine::FieldReader& f) {
        f("imageLocDictionary", imageLocDictionary_)("defaultSprite", defaultSprite_);
    }

private:
    ImageLocalizationDictionary imageLocDictionary_;
    Engine::Sprite defaultSprite_;
};

}  // namespace Qarn
