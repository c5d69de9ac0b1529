#include "levels/scene/LevelLocationHolder.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(BaseLevelLocationHolder);
ENGINE_COMPONENT(LevelLocationHolder);

void BaseLevelLocationHolder::DestroyElementsImmediate() {
    DestroyChildren(*levelObjectsParent_);
    DestroyGroundObjects();
    DestroyChildren(*shadowsParent_);
}

void BaseLevelLocationHolder::DestroyChildren(const SceneObject& parent) {
    while (!parent.Children().empty()) DestroyNow(*parent.Children()[0]);
}

void BaseLevelLocationHolder::Fields(Engine::FieldReader& f) {
    f("groundObjects", groundObjects_)("levelObjectsParent", levelObjectsParent_)("shadowsParent", shadowsParent_);
}

void LevelLocationHolder::DestroyElementsImmediate() {
    BaseLevelLocationHolder::DestroyElementsImmediate();
    DestroyChildren(*remainsParent_);
    background_->SetSprite({});
}

void LevelLocationHolder::Fields(Engine::FieldReader& f) {
    BaseLevelLocationHolder::Fields(f);
    f("background", background_)("remainsParent", remainsParent_)("towerSlotsParent", towerSlotsParent_);
}

}  // namespace Qarn
