#pragma once

#include "engine/draw/Sprite.h"
#include "engine/templates/FieldReader.h"
#include "framework/collections/SerializableDictionaryBase.h"
#include "localization/GameLanguage.h"

namespace Qarn {

struct ImageLocalizationDictionary : Brimwick::Collections::SerializableDictionaryBase<GameLanguage, Engine::Sprite> {};

// A drawing with words in it, or whatever else differs from language to language.
class ImageLocalizationData {
public:
    // None if there is neither a drawing for the language nor one for all others.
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
