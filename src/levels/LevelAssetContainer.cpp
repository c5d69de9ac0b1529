#include "levels/LevelAssetContainer.h"

#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(LevelAssetContainer);

void LevelAssetContainer::Init() {
    for (OwnMaterial* material : {&preLevelRenderMaterial_, &spriteStencilBufferMaterial_, &shadowSpriteMaterial_,
                                  &toneMaterial_, &nightMaterial_, &lightMapMaterial_}) {
        if (material->original) material->instance = material->original->Clone();
    }
}

void LevelAssetContainer::Fields(Engine::FieldReader& f) {
    // The classes of their roots matter to those who use them.
    const auto prefab = [&f](std::string_view name, Engine::Template& field) { f(name, field); };
    prefab("spriteNodePrefab", spriteNodePrefab_);
    prefab("scmlNodePrefab", scmlNodePrefab_);
    prefab("shadowSpriteNodePrefab", shadowSpriteNodePrefab_);
    prefab("animNodePrefab", animNodePrefab_);
    prefab("tileMapPrefab", tileMapPrefab_);
    prefab("towerSlotPrefab", towerSlotPrefab_);
    prefab("mapNodePrefab", mapNodePrefab_);
    prefab("mapEdgePrefab", mapEdgePrefab_);
    prefab("mapCloudPrefab", mapCloudPrefab_);
    prefab("mapSpriteNodePrefab", mapSpriteNodePrefab_);

    f("preLevelRenderMaterial", preLevelRenderMaterial_.original);
    f("spriteStencilBufferMaterial", spriteStencilBufferMaterial_.original);
    f("shadowSpriteMaterial", shadowSpriteMaterial_.original);
    f("toneMaterial", toneMaterial_.original);
    f("nightMaterial", nightMaterial_.original);
    f("lightMapMaterial", lightMapMaterial_.original);
}

}  // namespace Qarn
