/*
 * Gives images a grey material and remembers their own until they are restored.
 */
#include "ui/kit/ImageMaterialSetter.h"

#include "engine/draw/gpu/Material.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"

namespace Qarn {

using Engine::Image;

ENGINE_COMPONENT(ImageMaterialSetter);

void ImageMaterialSetter::SetGreyShader(bool applyToChildren) {
    // Restores first, so that a second call doesn't remember grey as an image's own material.
    SetDefaultShader();
    std::shared_ptr<Engine::Material> grey;
    ReadText("grey", grey);
    for (Image* image : applyToChildren ? Object().GetAllInChildren<Image>() : Object().GetAll<Image>()) {
        defaultMaterials_.emplace_back(image, image->GetMaterial());
        image->SetMaterial(grey);
    }
}

void ImageMaterialSetter::SetDefaultShader() {
    for (const auto& [image, material] : defaultMaterials_) {
        // The reference is tested because an image may have gone since it was remembered.
        if (image) image->SetMaterial(material);
    }
    defaultMaterials_.clear();
}

}  // namespace Qarn
