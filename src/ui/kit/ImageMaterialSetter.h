#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class Image;
class Material;
}  // namespace Engine

namespace Qarn {

// Component that shows its image in grey while the player can't use what it stands for.
class ImageMaterialSetter final : public Engine::Component {
public:
    // Also changes all visible images below it, if `applyToChildren` is true.
    void SetGreyShader(bool applyToChildren = false);
    // Gives the images the materials back that they had before.
    void SetDefaultShader();

private:
    std::vector<std::pair<Engine::Ref<Engine::Image>, std::shared_ptr<Engine::Material>>> defaultMaterials_;
};

}  // namespace Qarn
