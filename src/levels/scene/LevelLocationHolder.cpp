/*
 * Empties the scene of a level and links its parent objects to the fields of a template. Each
 * Parent enters its field name and the address of its reference in parents_ when it is
 * constructed, so the loop in the base class also reads the parents that the battlefield adds.
 */
#include "levels/scene/LevelLocationHolder.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "framework/extensions/EngineExtensions.h"

namespace Qarn {

using Brimwick::Extensions::DestroyChildrenImmediate;

ENGINE_COMPONENT(BaseLevelLocationHolder);
ENGINE_COMPONENT(LevelLocationHolder);

void BaseLevelLocationHolder::DestroyGroundObjects() const { DestroyChildrenImmediate(groundObjects_->Object()); }

void BaseLevelLocationHolder::DestroyElementsImmediate() {
    DestroyChildrenImmediate(LevelObjectsParent());
    DestroyGroundObjects();
    DestroyChildrenImmediate(ShadowsParent());
}

void BaseLevelLocationHolder::Fields(Engine::FieldReader& f) {
    f("groundObjects", groundObjects_);
    for (const auto& [field, parent] : parents_) f(field, *parent);
}

void LevelLocationHolder::DestroyElementsImmediate() {
    BaseLevelLocationHolder::DestroyElementsImmediate();
    DestroyChildrenImmediate(RemainsParent());
    DestroyChildrenImmediate(TowerSlotsParent());
    // The background isn't held by a Parent, so its renderer stays in place and just loses its
    // picture.
    background_->SetSprite({});
}

void LevelLocationHolder::Fields(Engine::FieldReader& f) {
    BaseLevelLocationHolder::Fields(f);
    f("background", background_);
}

}  // namespace Qarn
