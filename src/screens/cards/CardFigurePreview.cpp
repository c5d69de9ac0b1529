/*
 * Builds the figure that fits a card: a tower, a unit, the avatar with the equipment, or a spell
 * view for the rest. Each call of Show replaces the figure before it.
 */
#include "screens/cards/CardFigurePreview.h"

#include "battle/towers/TowerUiView.h"
#include "battle/units/views/UnitUiView.h"
#include "cards/equipment/EquipmentType.h"
#include "combat/towers/TowerType.h"
#include "combat/units/UnitType.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "framework/extensions/EngineExtensions.h"
#include "spells/SpellUiView.h"

namespace Qarn {

ENGINE_COMPONENT(CardFigurePreview);

bool CardFigurePreview::Show(const Card& card) {
    // The old figure goes first, since it may still use the stats of the card that is replaced
    // next.
    Brimwick::Extensions::DestroyChildrenImmediate(Object());
    card_ = card;
    // Asked of the stored copy and not of the parameter, so that the types live as long as card_
    // does.
    if (const TowerType* tower = card_->GetTowerType()) {
        Instantiate(towerUiViewPrefab_, &Object()).Require<TowerUiView>().InitAsPreview(*tower);
    } else if (const UnitType* unit = card_->GetUnitType()) {
        Instantiate(unitUiViewPrefab_, &Object()).Require<UnitUiView>().InitIdle(*unit, false);
    } else if (const EquipmentType* equipment = card_->GetEquipmentType()) {
        const UnitType avatar = UnitType::CreateAvatarUnit(1, {{equipment->slot, &*card_}});
        Instantiate(unitUiViewPrefab_, &Object()).Require<UnitUiView>().InitAvatar(avatar, false, false);
    } else {
        // Here the spell view decides whether there is something to show; the other branches
        // report true.
        return Instantiate(spellUiViewPrefab_, &Object()).Require<SpellUiView>().Init(*card_);
    }
    return true;
}

void CardFigurePreview::Fields(Engine::FieldReader& f) {
    f("towerUiViewPrefab", towerUiViewPrefab_)("unitUiViewPrefab", unitUiViewPrefab_)("spellUiViewPrefab",
                                                                                      spellUiViewPrefab_);
}

}  // namespace Qarn
