#include "battle/deck/BattleDeckUtils.h"

#include <algorithm>

#include "cards/Card.h"

namespace Qarn {

bool BattleDeckUtils::CardsEquals(std::span<const Card* const> a, std::span<const Card* const> b) {
    const auto ident = [](const Card* card) { return card->CardDescriptor().Ident(); };
    return std::ranges::equal(a, b, {}, ident, ident);
}

bool BattleDeckUtils::BattleDeckEquals(const Deck& a, const Deck& b) {
    const auto ident = &FuseEvolveCardIdentSaveLump::CardIdent;
    return std::ranges::equal(a, b, {}, ident, ident);
}

bool BattleDeckUtils::AllBattleDecksEquals(const SavedMap<BattleDeckIndex, Deck>& a,
                                           const SavedMap<BattleDeckIndex, Deck>& b) {
    return a.Size() == b.Size() && std::ranges::all_of(a, [&](const auto& entry) {
               const Deck* other = b.Find(entry.first);
               return other && BattleDeckEquals(entry.second, *other);
           });
}

}  // namespace Qarn
