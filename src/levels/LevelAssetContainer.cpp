/*
 * Gives a level its own clones of the template's materials, so Init has to run after Fields has
 * filled in the originals.
 */
#include "levels/LevelAssetContainer.h"

#include "animation/AtlasAssetEngineSprites.h"

namespace Qarn {

ENGINE_COMPONENT(LevelAssetContainer);

void LevelAssetContainer::Init() {
    for (ClonedMaterial* material : materials_) {
        if (material->original_) material->instance_ = material->original_->Clone();
    }
    // Null if the template has no such material.
    if (TowerNightMaterial()) TowerNightMaterial()->Set("_MinLight", MinLightAtNight);
}

void LevelAssetContainer::Fields(Engine::FieldReader& f) {
    PrefabContainer::Fields(f);
    for (ClonedMaterial* material : materials_) f(material->name_, material->original_);
}

}  // namespace Qarn
