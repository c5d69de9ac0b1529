/*
 * Registers the component and connects its renderer and two sprites with their field names.
 */
#include "battle/towers/TowerUpgradeIndicator.h"

#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(TowerUpgradeIndicator);

void TowerUpgradeIndicator::Fields(Engine::FieldReader& f) {
    f("renderer", renderer_)("enabledSprite", enabledSprite_)("disabledSprite", disabledSprite_);
}

}  // namespace Qarn
