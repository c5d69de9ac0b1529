#include "levels/scene/LevelLocationHolder.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(BaseLevelLocationHolder);
ENGINE_COMPONENT(LevelLocationHolder);

void BaseLevelLocationHolder::DestroyElementsImmediate() {
    DestroyChildren(LevelObjectsParent());
    DestroyGroundObjects();
    DestroyChildren(ShadowsParent());
}

void BaseLevelLocationHolder::DestroyChildren(const Engine::SceneObject& parent) {
    while (!parent.Children().empty()) DestroyNow(*parent.Children()[0]);
}

void BaseLevelLocationHolder::Fields(Engine::FieldReader& f) {
    f("groundObjects", groundObjects_);
    for (const auto& [field, parent] : parents_) f(field, *parent);
}

void LevelLocationHolder::DestroyElementsImmediate() {
    BaseLevelLocationHolder::DestroyElementsImmediate();
    DestroyChildren(RemainsParent());
    background_->SetSprite({});
}

void LevelLocationHolder::Fields(Engine::FieldReader& f) {
    BaseLevelLocationHolder::Fields(f);
    f("background", background_);
}

}  // namespace Qarn
