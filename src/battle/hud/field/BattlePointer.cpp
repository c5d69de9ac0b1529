/*
 * Switches a pointer on the field between a figure and a marker, depending on whether the place is
 * valid. ShowUnit or ShowTower should come before SetValid, which looks at hasPreview_ to decide
 * if a valid place still needs the marker.
 */
#include "battle/hud/field/BattlePointer.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

ENGINE_COMPONENT(BattlePointer);

void BattlePointer::ShowUnit(const UnitType& type) {
    hasPreview_ = true;
    Instantiate(unitPrefab_, &preview_->Object()).InitIdle(type, false, true);
}

void BattlePointer::ShowTower(const TowerType& type) {
    hasPreview_ = true;
    Instantiate(towerPrefab_, &preview_->Object()).InitAsPreview(type);
}

void BattlePointer::SetValid(bool isValid) {
    preview_->Object().SetActive(isValid);
    marker_->SetSprite(isValid ? defaultValidSprite_ : defaultInvalidSprite_);
    // With a figure, a valid place hides the marker. An invalid place shows it, and so does a
    // pointer that has no figure to show.
    marker_->Object().SetActive(!isValid || !hasPreview_);
}

Engine::Sequence BattlePointer::GetRemovalSequence() const {
    Engine::Sequence sequence = TweenHelper::ScaleFadeOut(*marker_);
    // Inserted at time 0, so that both fade together and not one after the other.
    if (hasPreview_) sequence.Insert(0, TweenHelper::ScaleFadeOut(*preview_));
    return sequence;
}

void BattlePointer::Fields(Engine::FieldReader& f) {
    f("preview", preview_)("marker", marker_)("unitPrefab", unitPrefab_)("towerPrefab", towerPrefab_);
    f("defaultValidSprite", defaultValidSprite_)("defaultInvalidSprite", defaultInvalidSprite_);
}

}  // namespace Qarn
