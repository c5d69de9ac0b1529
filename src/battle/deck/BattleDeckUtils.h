#pragma once

#include <cstdint>
#include <span>

#include "save/FuseEvolveCardSaveData.h"

namespace Qarn {

class PlayerSaveData;

class BattleDeckUtils {
    using Deck = FuseEvolveCardSaveData::Deck;

public:
    // How many cards the automaton takes along. If the player has filled the slot that a video ad opens for one battle,
    // it is used up like any other.
    static std::int32_t AutoplaySlots(PlayerSaveData& save);

    // Equal decks have the same cards in the same order, whatever their levels.
    static bool CardsEquals(std::span<const Card* const> a, std::span<const Card* const> b);
    static bool BattleDeckEquals(const Deck& a, const Deck& b);
    static bool AllBattleDecksEquals(const SavedMap<BattleDeckIndex, Deck>& a,
                                     const SavedMap<BattleDeckIndex, Deck>& b);
};

}  // namespace Qarn
