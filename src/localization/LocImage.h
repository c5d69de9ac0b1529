#pragma once

#include "engine/base/Ref.h"
#include "engine/scene/Component.h"
#include "localization/ImageLocalizationData.h"

namespace Engine {
class Image;
}

namespace Qarn {

// Component that sets an image's sprite to the one for the player's language:
//
//   <LocImage image="."><imageLocalizationData defaultSprite="ui/logo" imageLocDictionary="Japanese:
//   ui/logo_ja"/></LocImage>
class LocImage final : public Engine::Component {
public:
    // Doesn't change the image if there is neither a sprite for the language nor a default one.
    void LocalizeImage();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    ImageLocalizationData imageLocalizationData_;
    Engine::Ref<Engine::Image> image_;
};

}  // namespace Qarn
