#pragma once

#include "engine/base/Ref.h"
#include "engine/scene/Component.h"
#include "localization/ImageLocalizationData.h"

namespace Engine {
class Image;
}

namespace Qarn {

// Shows the drawing for the player's language:
//
//   <LocImage image="."><imageLocalizationData defaultSprite="ui/logo" imageLocDictionary="Japanese:
//   ui/logo_ja"/></LocImage>
class LocImage final : public Engine::Component {
public:
    // An image without a drawing for the language keeps what it shows.
    void LocalizeImage();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    ImageLocalizationData imageLocalizationData_;
    Engine::Ref<Engine::Image> image_;
};

}  // namespace Qarn
