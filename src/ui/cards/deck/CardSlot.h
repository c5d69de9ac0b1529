#pragma once

#include "cards/affinity/AffinityFactors.h"
#include "engine/base/Event.h"
#include "engine/templates/Template.h"
#include "ui/cards/deck/DraggableCardView.h"

namespace Qarn {

// Component of ui/CardSlot, a slot of a deck. Its card can be dragged out; who listens to the events decides where it
// may go.
class CardSlot : public Engine::Component {
public:
    // The slot or its card was tapped.
    Engine::Event<CardSlot&> Clicked;
    Engine::Event<CardSlot&, DraggableCardView&> OnCardDraggedOut;
    // With the object under the finger, or null; GetInParents finds its slot. If the drag was interrupted, it is this
    // slot. A card that nobody takes goes back.
    Engine::Event<CardSlot&, DraggableCardView&, Engine::SceneObject*> OnCardDropped;

    virtual bool IsInsertable(const Card& /*card*/) const { return true; }
    // Whether the player can't take the card out.
    virtual bool IsFixed() const { return false; }
    // Replaces the card that was there.
    virtual void InsertCard(const Card& card);
    virtual void ClearCard();

    // False while the card is dragged, too.
    bool IsFilled() const { return isFilled_; }
    void SetIsFilled(bool isFilled) { isFilled_ = isFilled; }
    // Null if there is no card. A dragged card stays here until ClearCard.
    DraggableCardView* GetDraggableCardView() const { return draggableCardView_.Get(); }

    // Also for the cards to come.
    void SetAffinityFactors(const AffinityFactors& factors);
    void SetGlow(bool on);

    void OnCreate() override;
    void OnDestroy() override;
    void Fields(Engine::FieldReader& f) override;

protected:
    // What a tap and a long press on a card in the slot do.
    void ConnectTouches(CardView& cardView);

private:
    void HandleDropped(DraggableCardView& view, Engine::SceneObject* target);

    Engine::TemplateOf<DraggableCardView> draggableCardViewTemplate_;
    Engine::Ref<Engine::SceneObject> cardViewParent_, cardGlow_;
    Engine::Ref<DraggableCardView> draggableCardView_;
    AffinityFactors affinityFactors_;
    bool isFilled_ = false;
};

}  // namespace Qarn
