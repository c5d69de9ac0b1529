#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "ui/cards/deck/CardSlot.h"

namespace Qarn {

class CardPanner;

// Component with the slots of a deck below it. It moves cards between them and a panner with the player's other cards:
// players drag a card, or tap it and then an empty slot. The deck is what the slots hold.
class DeckManipulator final : public Engine::Component {
public:
    // With null if no card is selected any more.
    Engine::Event<const Card*> CardSelected;
    // Whether a card follows a finger.
    Engine::Event<bool> DragChanged;
    // A card that moves from slot to slot is only inserted.
    Engine::Event<const Card&> CardInsertedToDeck, CardRemovedFromDeck;
    // The player has changed the deck.
    Engine::Event<> DeckUpdated;

    // In the order of the deck.
    const std::vector<CardSlot*>& CardSlots() const { return cardSlots_; }
    std::vector<Card> GetCurrentDeck() const;

    // The slot's old card goes back to the panner. Whether the slot takes the card is for the caller to check.
    void InsertIntoDeck(const Card& card, CardSlot& slot);
    // The slot must have a card.
    void TakeOutFromDeck(CardSlot& slot);
    void TakeOutAllCardsFromDeck();
    void ResetClickedCards();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    // Where a dropped card goes. Null if nothing there takes it.
    CardSlot* FindCardSlot(const Card& card, const Engine::SceneObject* target) const;
    void Select(CardSlot* slot, const Card* card);
    bool CanMoveSelectedCard() const;
    void Move(const Card& card, CardSlot* from, CardSlot& to);

    void HandlePannerCardClicked(const Card& card);
    void HandlePannerCardDropped(const Card& card, Engine::SceneObject* target);
    void HandleSlotClicked(CardSlot& slot);
    void HandleSlotCardDraggedOut(CardSlot& slot, DraggableCardView& view);
    void HandleSlotCardDropped(CardSlot& slot, DraggableCardView& view, Engine::SceneObject* target);
    void Lift(DraggableCardView& view);
    void FinishChange();

    Engine::Ref<CardPanner> cardPanner_;
    Engine::Ref<Engine::SceneObject> draggingCardParent_;
    std::vector<CardSlot*> cardSlots_;
    // The card that a tap has selected, and its slot, which is null if the card is in the panner.
    std::optional<Card> selectedCard_;
    CardSlot* selectedSlot_ = nullptr;
};

}  // namespace Qarn
