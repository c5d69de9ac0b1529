/*
 * Shows the figure of a unit type with a count, and reports a tap with that type. Init can be
 * called again for another unit, because it removes the old figure before it makes the new one.
 * The type is kept as a pointer, so it has to outlive its use here.
 */
#include "battle/hud/bestiary/ScoutReportUnitAndCount.h"

#include "battle/units/views/UnitUiView.h"
#include "combat/units/UnitType.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

ENGINE_COMPONENT(ScoutReportUnitAndCount);

void ScoutReportUnitAndCount::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [this] {
        // Before Init there is no type to report, and a tap does nothing.
        if (unitType_) Clicked(*unitType_);
    });
}

void ScoutReportUnitAndCount::Init(const UnitType& type, std::int32_t count) {
    constexpr const char* UNIT_COUNT_SYMBOL = "UI_SCOUTREPORT_UNIT_COUNT";
    unitType_ = &type;
    Brimwick::Extensions::DestroyChildrenImmediate(*scmlRoot_);
    auto& view = Instantiate(Engine::Template::Require("battle/UnitPicture"), scmlRoot_.Get()).Require<UnitUiView>();
    view.InitBestiary(type, true);
    const std::string& id = type.bestiaryReferUnitTypeKey.empty() ? type.name : type.bestiaryReferUnitTypeKey;
    PlayerSaveData* save = GameManager::PlayerSave();
    // A type that refers to another's entry is judged by that entry. Without a save, no figure is
    // turned into a silhouette.
    if (save && !save->GetBestiaryProgress().IsEnemyKnown(id)) view.Animatable().SetToSilhouette();
    view.AddUnitTypeYOffset(type);
    view.ShrinkTallUnit(type);
    unitCountText_->SetKey({UNIT_COUNT_SYMBOL}, {count});
}

void ScoutReportUnitAndCount::Fields(Engine::FieldReader& f) {
    f("scmlRoot", scmlRoot_)("unitCountText", unitCountText_);
}

}  // namespace Qarn
