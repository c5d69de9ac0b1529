/*
 * Counts the slots that auto-play may fill, and compares decks by the idents of their cards,
 * position by position.
 */
#include "battle/deck/BattleDeckUtils.h"

#include <algorithm>

#include "cards/Card.h"
#include "cards/avatar/AvatarUtils.h"
#include "save/PlayerSaveData.h"

namespace Qarn {

std::int32_t BattleDeckUtils::AutoplaySlots(PlayerSaveData& save) {
    const FuseEvolveCardSaveData& cards = save.GetFuseEvolveCardSaveData();
    // The extra slot counts only if it is open and has a card in it.
    const bool hasAdSlot = cards.VideoAdSlot() && cards.VideoAdSlotCard();
    return AvatarUtils::GetUnlockedBattleCardSlots(save.GetAvatarSaveData().GetAvatarLevel()) + (hasAdSlot ? 1 : 0);
}

bool BattleDeckUtils::CardsEquals(std::span<const Card* const> a, std::span<const Card* const> b) {
    const auto ident = [](const Card* card) { return card->CardDescriptor().Ident(); };
    // Decks of different length are unequal. The pointers must not be null.
    return std::ranges::equal(a, b, {}, ident, ident);
}

bool BattleDeckUtils::BattleDeckEquals(const Deck& a, const Deck& b) {
    const auto ident = &FuseEvolveCardIdentSaveLump::CardIdent;
    return std::ranges::equal(a, b, {}, ident, ident);
}

bool BattleDeckUtils::AllBattleDecksEquals(const SavedMap<BattleDeckIndex, Deck>& a,
                                           const SavedMap<BattleDeckIndex, Deck>& b) {
    // With equal sizes and distinct keys, finding every deck of one map in the other is enough; no
    // second pass the other way is needed.
    return a.Size() == b.Size() && std::ranges::all_of(a, [&](const auto& entry) {
               const Deck* other = b.Find(entry.first);
               return other && BattleDeckEquals(entry.second, *other);
           });
}

}  // namespace Qarn
