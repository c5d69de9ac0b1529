#include "ui/kit/ClanEmblemImage.h"

#include <vector>

#include "engine/draw/gpu/Material.h"
#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(ClanEmblemImage);

void ClanEmblemImage::SetColorMatrix(const Engine::Mat4& matrix) {
    const auto material = Engine::Material::Create("colormatrix");  // not shared: each emblem has its own colours
    material->Set("_ColorMatrix", std::vector<Engine::Vec4>{matrix[0], matrix[1], matrix[2], matrix[3]});
    SetMaterial(material);
}

}  // namespace Qarn
