#pragma once

#include <optional>

#include "engine/base/Random.h"
#include "save/SpecialOffersSaveData.h"

namespace Qarn {

// Offers the player materials that the cards of the battle deck lack for their next upgrades, more than they need. All
// are tiers of one material. Returns none if nothing is missing, or if it would be too cheap or too expensive.
std::optional<SpecialOfferContent> SelectMaterialContent(Engine::Random& random);

}  // namespace Qarn
