#pragma once

#include <functional>
#include <memory>

#include "engine/draw/gpu/Material.h"

namespace Engine {
class Figure;
}

namespace Qarn {

// The materials that figures are drawn with when they don't look as usual: at night, or in one colour. Those with the
// same shader on the same picture share one, and so are drawn in one go. Values for all materials of a shader, such as
// the light of the night, belong to the shader: they hold for figures that are made later, too.
class AtlasAssetEngineSprites {
public:
    using Shader = std::shared_ptr<Engine::Shader>;
    using Texture = std::shared_ptr<const Engine::Texture>;
    using Material = std::shared_ptr<Engine::Material>;

    static Material GetSharedMaterial(const Shader& shader, const Texture& texture);
    // A copy of the first material that was given for the shader and the texture.
    static Material GetClonedSharedMaterial(const Engine::Material& baseMaterial, const Texture& texture);
    static Material GetOrCreateSharedMaterial(const Shader& shader, const Texture& texture,
                                              const std::function<Material()>& constructor);

    static void CloneAnimationMaterials(const Engine::Material& baseMaterial, Engine::Figure& figure);

    // Figures keep what they have.
    static void ClearSharedMaterials();
};

}  // namespace Qarn
