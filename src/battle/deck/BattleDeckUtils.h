#pragma once

#include <span>

#include "save/FuseEvolveCardSaveData.h"

namespace Qarn {

// Compares decks. Equal decks have the same cards in the same order, whatever their levels.
class BattleDeckUtils {
    using Deck = FuseEvolveCardSaveData::Deck;

public:
    static bool CardsEquals(std::span<const Card* const> a, std::span<const Card* const> b);
    static bool BattleDeckEquals(const Deck& a, const Deck& b);
    static bool AllBattleDecksEquals(const SavedMap<BattleDeckIndex, Deck>& a,
                                     const SavedMap<BattleDeckIndex, Deck>& b);
};

}  // namespace Qarn
