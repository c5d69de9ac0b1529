/*
 * Shows the sprite for the current language when the component is created, and again after each
 * change that LocalizationManager reports.
 */
#include "localization/LocImage.h"

#include "engine/ui/Image.h"
#include "localization/LocalizationManager.h"

namespace Qarn {

ENGINE_COMPONENT(LocImage);

void LocImage::OnCreate() {
    LocalizeImage();
    LocalizationManager::Instance().OnLocalizationUpdated.Add(this, &LocImage::LocalizeImage);
}

void LocImage::LocalizeImage() {
    const auto& sprite = imageLocalizationData_.GetLocalizedImage(LocalizationManager::Instance().GetCurrentLanguage());
    // Without a sprite, the image keeps what it shows, even that of the previous language.
    if (sprite) image_->SetSprite(sprite);
}

void LocImage::Fields(Engine::FieldReader& f) { f("imageLocalizationData", imageLocalizationData_)("image", image_); }

}  // namespace Qarn
