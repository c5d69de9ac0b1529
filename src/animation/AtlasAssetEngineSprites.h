#pragma once

#include <functional>
#include <memory>

#include "engine/draw/gpu/Material.h"

namespace Engine {
class Figure;
}

namespace Qarn {

// At night fighters, towers and their slots are lighter than their surroundings, so that they can also be seen away
// from lamps. It is the value _MinLight of the shader "night".
inline constexpr float MinLightAtNight = 0.7f;

// Shared materials for figures with a special look, for example at night or in a single colour. Figures with the same
// shader and texture share a material, so that they can be drawn in one draw call. Set values that concern all figures,
// such as the light at night, on the shader: then they also apply to figures that are created later.
class AtlasAssetEngineSprites {
public:
    using Shader = std::shared_ptr<Engine::Shader>;
    using Texture = std::shared_ptr<const Engine::Texture>;
    using Material = std::shared_ptr<Engine::Material>;

    static Material GetSharedMaterial(const Shader& shader, const Texture& texture);
    // Returns a copy of the first material that was passed for the shader and texture.
    static Material GetClonedSharedMaterial(const Engine::Material& baseMaterial, const Texture& texture);
    static Material GetOrCreateSharedMaterial(const Shader& shader, const Texture& texture,
                                              const std::function<Material()>& constructor);

    static void CloneAnimationMaterials(const Engine::Material& baseMaterial, Engine::Figure& figure);

    // Existing figures keep their materials.
    static void ClearSharedMaterials();
};

}  // namespace Qarn
