/*
 * Applies the engine's component macro to the container of battle prefabs.
 */
#include "battle/BattlePrefabContainer.h"

namespace Qarn {

ENGINE_COMPONENT(BattlePrefabContainer);

}  // namespace Qarn
