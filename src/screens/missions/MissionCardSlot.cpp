/*
 * Shows which card group a mission's slot asks for, and leaves it to MissionsManager to decide
 * whether a card fits.
 */
#include "screens/missions/MissionCardSlot.h"

#include <string>

#include "cards/CardUtils.h"
#include "config/LibMissionsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"
#include "quests/MissionsManager.h"

namespace Qarn {

ENGINE_COMPONENT(MissionCardSlot);

void MissionCardSlot::Init(const GameConfigs::LibMissionCardSlot* slot) {
    slot_ = slot;
    Object().SetActive(slot);
    if (!slot) return;
    const std::string sprite(CardUtils::GetCardGroupIconSpriteName(slot->cardGroup));
    cardGroupImage_->SetSprite(Engine::Sprite::Find("cards_large/" + sprite));
}

// A slot that was given null, or hasn't been initialised, accepts no card. The check also guards
// the dereference.
bool MissionCardSlot::IsInsertable(const Card& card) const {
    return slot_ && MissionsManager::CardSlotAcceptTest(*slot_, card);
}

void MissionCardSlot::Fields(Engine::FieldReader& f) {
    CardSlot::Fields(f);
    f("cardGroupImage", cardGroupImage_)("pulse", pulse_);
}

}  // namespace Qarn
