#include "battle/hud/bestiary/NewEnemyIndicator.h"

#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Button.h"

namespace Qarn {

ENGINE_COMPONENT(NewEnemyIndicator);

void NewEnemyIndicator::OnCreate() {
    iconButton_->Clicked.Add(this, [this] { Clicked(*this); });
}

void NewEnemyIndicator::Init(const UnitType& type) {
    unitType_ = &type;
    unitView_ = &Instantiate(unitViewPrefab_, unitViewParent_.Get());
    unitView_->InitIdle(type, true, false);
    unitView_->AddUnitTypeYOffset(type);
}

void NewEnemyIndicator::Pause() {
    hintAnimator_->SetSpeed(0);
    unitView_->Pause();
}
void NewEnemyIndicator::Unpause() {
    hintAnimator_->SetSpeed(1);
    unitView_->Unpause();
}

void NewEnemyIndicator::Fields(Engine::FieldReader& f) {
    f("unitViewPrefab", unitViewPrefab_)("unitViewParent", unitViewParent_);
    f("iconButton", iconButton_)("hintAnimator", hintAnimator_);
}

}  // namespace Qarn
