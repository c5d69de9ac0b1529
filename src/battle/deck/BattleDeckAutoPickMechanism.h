#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "cards/FuseEvolveCardIdent.h"
#include "combat/FactionType.h"

namespace Qarn {

struct AutoPickLevelInfo;
class Card;

// A card that a quest asks for.
struct BattleDeckAutoPickCard {
    FuseEvolveCardIdent cardIdent;                     // the rarity UNDEFINED stands for any
    std::optional<std::string> unitKey;                // the quest only counts on levels with this type of enemy
    FactionType targetFaction = FactionType::UNKNOWN;  // and with enemies of this faction; UNKNOWN stands for any
};

// Chooses the deck for a level, for players who don't want to.
class BattleDeckAutoPickMechanism {
public:
    // How much better the first tower against crowds, and the first against bosses, is than its score says. Each pick
    // makes the next one less wanted.
    static constexpr float INITIAL_FACTOR_CLUSTER = 1.5f, INITIAL_FACTOR_SNIPER = 1.0f;

    // Returns the forced card, if there is one, then towers, heroes and spells. There are enough towers for the level's
    // places, if possible, and heroes and spells share the other slots.
    static std::vector<const Card*> AutoPick(std::span<const Card* const> cardsSource,
                                             const AutoPickLevelInfo& levelInfo, std::int32_t cardSlotCount,
                                             std::span<const BattleDeckAutoPickCard> questCards = {},
                                             const Card* forcedCard = nullptr);
};

}  // namespace Qarn
