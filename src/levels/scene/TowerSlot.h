#pragma once

#include <vector>

#include "engine/draw/SpriteRenderer.h"
#include "engine/templates/Template.h"
#include "engine/tween/Tween.h"

namespace Qarn {

class LevelData;

// Component of a place where a tower can be built. It glows while the player holds a tower card.
class TowerSlot final : public Engine::Component {
public:
    // Creates the slots of a level for the player, in the order of its file.
    static std::vector<TowerSlot*> CreateSlots(const LevelData& level, const Engine::TemplateOf<TowerSlot>& prefab,
                                               Engine::SceneObject& parent);

    Engine::Vec2 LevelPosition() const;
    int TowerSortingOrder() const { return towerSortingOrder_; }  // for the tower that is built here

    void SwitchGlow(bool active);

    void Fields(Engine::FieldReader& f) override;

private:
    void ActivateGlow();
    void DeactivateGlow();

    Engine::Ref<Engine::SpriteRenderer> glow_;
    Engine::Tween glowFadeTween_, glowScaleTween_;
    int towerSortingOrder_ = 0;
};

}  // namespace Qarn
