/*
 * Keeps one material for each pair of shader and texture, and creates it when it is first asked
 * for. Both getters go through GetOrCreateSharedMaterial and differ only in how they make a new
 * material. They share one map, so the first caller for a pair decides what later callers get.
 */
#include "animation/AtlasAssetEngineSprites.h"

#include <map>
#include <utility>

#include "engine/animation/Figure.h"
#include "framework/Singleton.h"

namespace Qarn {

namespace {

using Atlas = AtlasAssetEngineSprites;

// The shared materials by shader and texture.
struct SharedMaterials : Brimwick::Singleton<SharedMaterials> {
    // The keys are compared by pointer. They also own the shader and the texture, so an address
    // can't be reused for another one while its entry exists.
    std::map<std::pair<Atlas::Shader, Atlas::Texture>, Atlas::Material> materials;
};

}  // namespace

AtlasAssetEngineSprites::Material AtlasAssetEngineSprites::GetOrCreateSharedMaterial(
    const Shader& shader, const Texture& texture, const std::function<Material()>& constructor) {
    // A new key gets a null pointer, which marks a material that is still to be made. If the
    // constructor throws, the entry stays null and the next call tries again.
    Material& material = SharedMaterials::Instance().materials[{shader, texture}];
    if (!material) {
        material = constructor();
        material->SetMainTexture(texture);
    }
    return material;
}

AtlasAssetEngineSprites::Material AtlasAssetEngineSprites::GetSharedMaterial(const Shader& shader,
                                                                             const Texture& texture) {
    return GetOrCreateSharedMaterial(shader, texture, [&] { return Engine::Material::Create(shader); });
}

AtlasAssetEngineSprites::Material AtlasAssetEngineSprites::GetClonedSharedMaterial(const Engine::Material& baseMaterial,
                                                                                   const Texture& texture) {
    return GetOrCreateSharedMaterial(baseMaterial.GetShader(), texture, [&] { return baseMaterial.Clone(); });
}

void AtlasAssetEngineSprites::CloneAnimationMaterials(const Engine::Material& baseMaterial, Engine::Figure& figure) {
    const auto& pages = figure.Data()->Pages();
    // Each page of the atlas has its own texture and therefore needs its own material.
    for (std::size_t page = 0; page < pages.size(); ++page) {
        const Material material = GetClonedSharedMaterial(baseMaterial, pages[page]);
        material->Set("_MinLight", MinLightAtNight);
        figure.SetPageMaterial(static_cast<int>(page), material);
    }
}

void AtlasAssetEngineSprites::ClearSharedMaterials() { SharedMaterials::Instance().materials.clear(); }

}  // namespace Qarn
