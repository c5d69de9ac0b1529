/*
 * Turns taps and drags into moves of cards between the slots and the panner. A tap selects a card,
 * and a later tap on an unfilled slot moves it; a drag goes from Lift to one of the drop handlers,
 * which looks for a slot under the finger. Move and InsertIntoDeck do the work, and FinishChange
 * ends the selection and reports the new deck. CardSlot::IsFilled tells a card of the deck from
 * one in the air, whose view its slot still holds.
 */
#include "ui/cards/deck/DeckManipulator.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "shell/Game.h"
#include "ui/cards/deck/CardPanner.h"
#include "ui/cards/deck/VideoAdCardSlot.h"

namespace Qarn {

using Engine::SceneObject;

ENGINE_COMPONENT(DeckManipulator);

// The slot must have a view, filled or not.
static const Card& CardOf(const CardSlot& slot) { return slot.GetDraggableCardView()->GetCardView().GetCard(); }

static FuseEvolveCardIdent IdentOf(const Card& card) { return card.CardDescriptor().Ident(); }

void DeckManipulator::OnCreate() {
    cardSlots_ = Object().GetAllInChildren<CardSlot>(Engine::Search::All);
    for (CardSlot* slot : cardSlots_) {
        slot->Clicked.Add(this, &DeckManipulator::HandleSlotClicked);
        slot->OnCardDraggedOut.Add(this, &DeckManipulator::HandleSlotCardDraggedOut);
        slot->OnCardDropped.Add(this, &DeckManipulator::HandleSlotCardDropped);
    }
    cardPanner_->Clicked.Add(this, &DeckManipulator::HandlePannerCardClicked);
    cardPanner_->CardDraggedOut.Add(this, &DeckManipulator::Lift);
    cardPanner_->CardDropped.Add(this, &DeckManipulator::HandlePannerCardDropped);
}

std::vector<Card> DeckManipulator::GetCurrentDeck() const {
    std::vector<Card> deck;
    for (const CardSlot* slot : cardSlots_) {
        if (slot->IsFilled()) deck.push_back(CardOf(*slot));
    }
    return deck;
}

// --- Changes

void DeckManipulator::InsertIntoDeck(const Card& card, CardSlot& slot) {
    if (slot.GetDraggableCardView()) {
        // Recycling the view clears its listeners, so no drop will report the end of that drag.
        if (!slot.IsFilled()) DragChanged(false);  // another finger drags the card, and no longer has it
        TakeOutFromDeck(slot);
    }
    slot.InsertCard(card);
    CardInsertedToDeck(card);
}

void DeckManipulator::TakeOutFromDeck(CardSlot& slot) {
    const Card card = CardOf(slot);
    slot.ClearCard();
    cardPanner_->AddCard(card);
    CardRemovedFromDeck(card);
}

void DeckManipulator::TakeOutAllCardsFromDeck() {
    ResetClickedCards();
    for (CardSlot* slot : cardSlots_) {
        if (slot->IsFilled() && !slot->IsFixed()) TakeOutFromDeck(*slot);
    }
}

// The card comes from another slot, or from the panner.
void DeckManipulator::Move(const Card& card, CardSlot* from, CardSlot& to) {
    // `card` may belong to the view that is about to be recycled.
    const Card moved = card;
    // `from` is cleared first, so a card dropped on its own slot finds it empty and doesn't pass
    // through the panner. A card dragged out of the panner has no entry there, and RemoveCard just
    // returns false. If A moves from slot 1 to slot 2, which holds B, then B goes to the panner,
    // not to slot 1.
    from ? from->ClearCard() : void(cardPanner_->RemoveCard(IdentOf(moved)));
    InsertIntoDeck(moved, to);
    Audio().PlaySfx(SFX::CARD_USE);
}

void DeckManipulator::FinishChange() {
    // The selection goes first, so listeners of DeckUpdated find none.
    ResetClickedCards();
    DeckUpdated();
}

// --- Taps

void DeckManipulator::Select(CardSlot* slot, const Card* card) {
    if (selectedSlot_) selectedSlot_->SetGlow(false);
    selectedSlot_ = slot;
    selectedCard_ = card ? std::optional(*card) : std::nullopt;
    if (slot) slot->SetGlow(true);
    // If the card is in a slot, the empty ident ends an older glow in the panner.
    cardPanner_->Select(card && !slot ? std::optional(IdentOf(*card)) : std::nullopt);
    if (card) Audio().PlaySfx(SFX::CARD_SELECT);
    // The pointer leads into selectedCard_ and holds until the next Select.
    CardSelected(selectedCard_ ? &*selectedCard_ : nullptr);
}

void DeckManipulator::ResetClickedCards() {
    if (selectedCard_) Select(nullptr, nullptr);
}

// Not while another finger drags it.
bool DeckManipulator::CanMoveSelectedCard() const {
    if (!selectedCard_) return false;
    if (!selectedSlot_) return cardPanner_->HasCard(IdentOf(*selectedCard_));
    return selectedSlot_->IsFilled() && !selectedSlot_->IsFixed();
}

void DeckManipulator::HandlePannerCardClicked(const Card& card) {
    // A second tap on the same card ends the selection. DraggableCardView also raises Clicked when
    // a drag starts, so this runs then, too.
    const bool isSelected = selectedCard_ && !selectedSlot_ && IdentOf(*selectedCard_) == IdentOf(card);
    isSelected ? ResetClickedCards() : Select(nullptr, &card);
}

void DeckManipulator::HandleSlotClicked(CardSlot& slot) {
    if (auto* adSlot = dynamic_cast<VideoAdCardSlot*>(&slot); adSlot && adSlot->IsVideoAdLocked()) {
        adSlot->WatchAds();
    } else if (&slot == selectedSlot_) {
        ResetClickedCards();
    } else if (slot.IsFilled()) {
        // A tap on another card changes the selection and doesn't replace that card; this takes a
        // drag.
        Select(&slot, &CardOf(slot));
    } else if (CanMoveSelectedCard() && slot.IsInsertable(*selectedCard_)) {
        Move(*selectedCard_, selectedSlot_, slot);
        FinishChange();
    } else if (auto* lockable = dynamic_cast<LockableCardSlot*>(&slot); lockable && lockable->IsLocked()) {
        if (selectedSlot_) ResetClickedCards();
    }
}

// --- Drags

CardSlot* DeckManipulator::FindCardSlot(const Card& card, const SceneObject* target) const {
    // A null target, or a slot that isn't below this object, is not among cardSlots_ and counts as
    // no slot.
    const auto slot = std::ranges::find(cardSlots_, target ? target->GetInParents<CardSlot>() : nullptr);
    return slot != cardSlots_.end() && (*slot)->IsInsertable(card) ? *slot : nullptr;
}

void DeckManipulator::Lift(DraggableCardView& view) {
    view.Object().SetParent(draggingCardParent_.Get(), Engine::Keep::World);
    DragChanged(true);
}

void DeckManipulator::HandlePannerCardDropped(const Card& card, SceneObject* target) {
    DragChanged(false);
    if (CardSlot* slot = FindCardSlot(card, target)) {
        Move(card, nullptr, *slot);
    } else {
        cardPanner_->AddCard(card);
    }
    FinishChange();
}

void DeckManipulator::HandleSlotCardDraggedOut(CardSlot& slot, DraggableCardView& view) {
    // Comes before DeckUpdated, so GetCurrentDeck already leaves the card out. The slot keeps the
    // view, which the drop still needs.
    slot.SetIsFilled(false);
    slot.SetGlow(false);
    Lift(view);
    DeckUpdated();
}

void DeckManipulator::HandleSlotCardDropped(CardSlot& slot, DraggableCardView& view, SceneObject* target) {
    DragChanged(false);
    const Card& card = view.GetCardView().GetCard();
    if (CardSlot* other = FindCardSlot(card, target)) {
        Move(card, &slot, *other);
    } else {
        TakeOutFromDeck(slot);
    }
    FinishChange();
}

void DeckManipulator::Fields(Engine::FieldReader& f) {
    f("cardPanner", cardPanner_)("draggingCardParent", draggingCardParent_);
}

}  // namespace Qarn
