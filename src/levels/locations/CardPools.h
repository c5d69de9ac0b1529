#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "cards/CardBaseId.h"
#include "cards/FuseEvolveCardIdent.h"
#include "config/LibAssaultsData.h"
#include "map/CampaignDifficulty.h"

namespace Qarn {

class FuseEvolveCardLibrary;

// A list of cards that may be played in a battle. If it is empty, all may be.
using CardPool = std::vector<FuseEvolveCardIdent>;

// The cards with these base ids, as far as their rarity suits the difficulty. Each difficulty allows two rarities.
CardPool SelectCardPool(const std::vector<CardBaseId>& baseIds, CampaignDifficulty difficulty,
                        const FuseEvolveCardLibrary& cards);

// The list of an invasion or an assault, which have one for each generation; generations without one get the last.
// Returns null if the event has none.
const std::vector<CardBaseId>* FindCardPool(const std::optional<GameConfigs::CardPools>& pools,
                                            std::int32_t generation);

// The pool of a grade of such an event. Grades that don't use the lists allow all towers, heroes and spells of suitable
// rarity. An event without `pools` has no pool.
std::optional<CardPool> SelectCardPool(const std::optional<GameConfigs::CardPools>& pools, bool useCardPool,
                                       std::int32_t generation, CampaignDifficulty difficulty,
                                       const FuseEvolveCardLibrary& cards);

}  // namespace Qarn
