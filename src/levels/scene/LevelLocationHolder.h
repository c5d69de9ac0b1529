#pragma once

#include "engine/draw/RendererGroup.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Component.h"

namespace Qarn {

// Root component of the objects of a level, which is a battlefield or a world map.
class BaseLevelLocationHolder : public Engine::Component {
    using SceneObject = Engine::SceneObject;

public:
    Engine::SortingGroup& GroundObjects() const { return *groundObjects_; }
    SceneObject& LevelObjectsParent() const { return *levelObjectsParent_; }
    SceneObject& ShadowsParent() const { return *shadowsParent_; }

    void DestroyGroundObjects() { DestroyChildren(groundObjects_->Object()); }
    // Destroys the objects of the level at once.
    virtual void DestroyElementsImmediate();

    void Fields(Engine::FieldReader& f) override;

protected:
    static void DestroyChildren(const SceneObject& parent);

private:
    Engine::Ref<Engine::SortingGroup> groundObjects_;
    Engine::Ref<SceneObject> levelObjectsParent_, shadowsParent_;
};

// The same for a battlefield, whose ground is a single picture.
class LevelLocationHolder final : public BaseLevelLocationHolder {
    using SceneObject = Engine::SceneObject;

public:
    Engine::SpriteRenderer& Background() const { return *background_; }
    SceneObject& RemainsParent() const { return *remainsParent_; }
    SceneObject& TowerSlotsParent() const { return *towerSlotsParent_; }

    void DestroyElementsImmediate() override;

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SpriteRenderer> background_;
    Engine::Ref<SceneObject> remainsParent_, towerSlotsParent_;
};

}  // namespace Qarn
