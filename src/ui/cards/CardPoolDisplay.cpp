/*
 * Fills a list with child views for a pool of cards. A pool of idents is stored before it is
 * drawn, so that Redraw can draw it again with the player's present cards. A pool of base ids is
 * drawn directly and not stored. Both ways destroy the old children before they add new ones.
 */
#include "ui/cards/CardPoolDisplay.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>
#include <utility>

#include "cards/CardUtils.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "framework/extensions/EngineExtensions.h"
#include "save/FuseEvolveCardSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/cards/PoolCardView.h"

namespace Qarn {

ENGINE_COMPONENT(CardPoolDisplay);

using Pool = std::vector<FuseEvolveCardIdent>;

static bool Contains(const Pool& pool, const FuseEvolveCardIdent& card) {
    return std::ranges::find(pool, card) != pool.end();
}

// The avatar's equipment isn't part of a deck.
static Pool DeckCardsOf(CardRarity rarity) {
    Pool cards;
    for (const auto* card : CardLibrary().GetCardsOfRarity(rarity)) {
        if (card->base.group != CardGroup::EQUIPMENT) cards.push_back(card->Ident());
    }
    return cards;
}

void CardPoolDisplay::InitWithPool(Pool pool) {
    pool_ = std::move(pool);
    Redraw();
}

void CardPoolDisplay::Redraw() {
    // If the list was only ever filled from base ids, pool_ is empty, and the cards drawn that way
    // stay.
    if (pool_.empty()) return;
    Brimwick::Extensions::DestroyChildrenImmediate(Object());
    Pool single = pool_;
    for (const CardRarity rarity : {CardRarity::EPIC, CardRarity::RARE, CardRarity::UNCOMMON, CardRarity::COMMON}) {
        const Pool all = DeckCardsOf(rarity);
        const auto isAllowed = [this](const FuseEvolveCardIdent& card) { return Contains(pool_, card); };
        // all_of is true for an empty range, so without the first check a rarity that has no deck
        // cards would get a picture.
        if (all.empty() || !std::ranges::all_of(all, isAllowed)) continue;
        // Equipment isn't in `all`, so a pool's equipment of this rarity is still shown card by
        // card.
        std::erase_if(single, [&](const FuseEvolveCardIdent& card) { return Contains(all, card); });
        Engine::SceneObject& view = Instantiate(rarityViewPrefab_, &Object());
        const auto picture = fmt::format("cards_large/clanquest_starcard{}", static_cast<int>(rarity));
        view.Part<Engine::Image>("Picture").SetSprite(Engine::Sprite::Find(picture));
        view.Part<Engine::Label>("Name").SetMarkup(CardUtils::GetTranslatedRarity(rarity).text);
    }
    // The negated rarity puts the highest first, as -3 sorts before -2. Cards of equal rarity
    // follow by ascending baseId.
    std::ranges::sort(single, {}, [](const FuseEvolveCardIdent& card) {
        return std::tuple(-static_cast<int>(card.rarity), card.baseId);
    });
    const GameManager& game = *GameManager::Instance();
    for (const FuseEvolveCardIdent& ident : single) {
        const auto* descriptor = game.FuseEvolveCardLibrary()->GetCardDescriptor(ident);
        // An ident that the library doesn't know is left out.
        if (!descriptor) continue;
        const auto* own = SavedCards().GetLumpByCardId(ident);
        // Without a saved lump the card is built from its descriptor, and the false makes
        // PoolCardView draw it grey.
        Instantiate(cardPoolPrefab_, &Object()).Draw(own ? own->GetCard() : Card(*descriptor), own != nullptr);
    }
}

void CardPoolDisplay::InitWithPool(const std::vector<CardBaseId>& cards) {
    Brimwick::Extensions::DestroyChildrenImmediate(Object());
    for (const CardBaseId id : cards) {
        const auto* card = CardLibrary().GetCardBaseDescriptor(id);
        if (card) Instantiate(cardPoolPrefab_, &Object()).Draw(*card);
    }
}

void CardPoolDisplay::Fields(Engine::FieldReader& f) {
    f("cardPoolPrefab", cardPoolPrefab_)("rarityViewPrefab", rarityViewPrefab_);
}

}  // namespace Qarn
