/*
 * Fills a popup from a unit type: the title and text by their keys, the attributes for the given
 * power level, and a figure made from a template. OpenQuickBestiaryPopUp hands the type and level
 * to UI::OpenPopup and returns the popup, so that the caller can still set what happens when it
 * closes.
 */
#include "battle/hud/bestiary/QuickBestiaryPopup.h"

#include "battle/units/views/UnitUiView.h"
#include "combat/units/UnitType.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "ui/PopupManager.h"
#include "ui/attributes/AttributeViewsHolder.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(QuickBestiaryPopup);

void QuickBestiaryPopup::Init(const UnitType& type, std::int32_t powerLevel) {
    // The parts are found by name, so the popup's layout has to use the same names.
    Part<Label>("Title").SetKey({type.bestiaryTitleKey});
    Part<Label>("Text").SetKey({type.bestiaryInfoKey});
    Part<AttributeViewsHolder>("Sheet").DrawEnemyAttributes(type, powerLevel);
    const auto picture = Engine::Template::Require("battle/UnitPicture");
    auto& figure = Instantiate(picture, &Part("Figure")).Require<UnitUiView>();
    figure.InitBestiary(type, true);
    figure.ShrinkTallUnit(type);
}

QuickBestiaryPopup& OpenQuickBestiaryPopUp(const UnitType& enemy, std::int32_t powerLevel) {
    return UI::OpenPopup<QuickBestiaryPopup>(enemy, powerLevel);
}

}  // namespace Qarn
