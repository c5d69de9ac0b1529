#pragma once

#include <utility>
#include <vector>

#include "engine/draw/RendererGroup.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Component.h"

namespace Qarn {

// Root component of the objects of a level, which is a battlefield or a world map.
class BaseLevelLocationHolder : public Engine::Component {
protected:
    // The parent of one kind of objects, which is read like a property: holder.UnitsParent().
    class Parent {
    public:
        Parent(BaseLevelLocationHolder& holder, const char* field) { holder.parents_.emplace_back(field, &parent_); }
        Parent(const Parent&) = delete;

        Engine::SceneObject& operator()() const { return *parent_; }

    private:
        Engine::Ref<Engine::SceneObject> parent_;
    };

private:
    std::vector<std::pair<const char*, Engine::Ref<Engine::SceneObject>*>> parents_;

public:
    Parent LevelObjectsParent{*this, "levelObjectsParent"};
    Parent ShadowsParent{*this, "shadowsParent"};
    Engine::SortingGroup& GroundObjects() const { return *groundObjects_; }

    void DestroyGroundObjects() const;
    // Destroys the objects of the level at once.
    virtual void DestroyElementsImmediate();

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SortingGroup> groundObjects_;
};

// The same for a battlefield, whose ground is a single picture. The battle adds its own objects.
class LevelLocationHolder final : public BaseLevelLocationHolder {
public:
    Parent RemainsParent{*this, "remainsParent"};
    Parent TowerSlotsParent{*this, "towerSlotsParent"};
    Parent TowersParent{*this, "towersParent"};
    Parent UnitsParent{*this, "unitsParent"};
    Parent SlugsParent{*this, "slugsParent"};
    Parent TrapsParent{*this, "trapsParent"};
    Parent TotemsParent{*this, "totemsParent"};
    Parent EffectsParent{*this, "effectsParent"};
    Parent LightningParent{*this, "lightningParent"};
    Parent DeathRayParent{*this, "deathRayParent"};
    Parent FlashesParent{*this, "flashesParent"};
    Parent RangeCirclesParent{*this, "rangeCirclesParent"};
    Parent IndicatorsParent{*this, "indicatorsParent"};
    Parent PointersParent{*this, "pointersParent"};
    Engine::SpriteRenderer& Background() const { return *background_; }

    // Also destroys remains and tower slots, but no other objects of the battle.
    void DestroyElementsImmediate() override;

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SpriteRenderer> background_;
};

}  // namespace Qarn
