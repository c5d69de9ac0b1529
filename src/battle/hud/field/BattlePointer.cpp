#include "battle/hud/field/BattlePointer.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

ENGINE_COMPONENT(BattlePointer);

void BattlePointer::ShowUnit(const UnitType& type) {
    hasPreview_ = true;
    Instantiate(unitPrefab_, previewRoot_.Get()).InitIdle(type, false, true);
}

void BattlePointer::ShowTower(const TowerType& type) {
    hasPreview_ = true;
    Instantiate(towerPrefab_, previewRoot_.Get()).InitAsPreview(type);
}

void BattlePointer::SetValid(bool isValid) {
    previewRoot_->SetActive(isValid);
    marker_->SetSprite(isValid ? defaultValidSprite_ : defaultInvalidSprite_);
    marker_->Object().SetActive(!isValid || !hasPreview_);
}

Engine::Sequence BattlePointer::GetRemovalSequence() const {
    Engine::Sequence sequence = TweenHelper::ScaleFadeOut(*marker_);
    if (hasPreview_) sequence.Insert(0, TweenHelper::ScaleOut(*previewRoot_));
    return sequence;
}

void BattlePointer::Fields(Engine::FieldReader& f) {
    f("previewRoot", previewRoot_)("marker", marker_)("unitPrefab", unitPrefab_)("towerPrefab", towerPrefab_);
    f("defaultValidSprite", defaultValidSprite_)("defaultInvalidSprite", defaultInvalidSprite_);
}

}  // namespace Qarn
