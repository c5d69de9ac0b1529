/*
 * Fills a button with an idle figure of the given unit type and passes its taps on with the button
 * itself, so that the listener can ask it for the Type, which is valid once Init has run.
 */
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
    UnitUiView& view = Instantiate(unitViewPrefab_, unitViewParent_.Get());
    view.InitIdle(type, true, false);
    view.AddUnitTypeYOffset(type);
    view.ShrinkTallUnit(type);
}

void NewEnemyIndicator::Fields(Engine::FieldReader& f) {
    f("unitViewPrefab", unitViewPrefab_)("unitViewParent", unitViewParent_);
    f("iconButton", iconButton_);
}

}  // namespace Qarn
