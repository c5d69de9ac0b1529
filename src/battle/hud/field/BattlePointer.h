#pragma once

#include "battle/towers/TowerView.h"
#include "battle/units/views/UnitView.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"

namespace Qarn {

// Component that marks where the thing under the player's finger would go. A tower or a hero is shown in its place,
// and a cross where it can't go.
class BattlePointer final : public Engine::Component {
public:
    void ShowUnit(const UnitType& type);
    void ShowTower(const TowerType& type);

    void SetPosition(const Engine::Vec2& levelPoint) { Object().SetLocalPosition({levelPoint, 0}); }
    void SetValid(bool isValid);

    // Lets the pointer grow and fade. The object still has to be destroyed.
    Engine::Sequence GetRemovalSequence() const;

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::CanvasGroup> preview_;
    Engine::Ref<Engine::SpriteRenderer> marker_;
    Engine::Sprite defaultValidSprite_, defaultInvalidSprite_;
    Engine::TemplateOf<UnitView> unitPrefab_;
    Engine::TemplateOf<TowerView> towerPrefab_;
    bool hasPreview_ = false;
};

}  // namespace Qarn
