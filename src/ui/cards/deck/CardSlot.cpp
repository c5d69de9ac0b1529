/*
 * Holds one pooled card view in a slot and passes its touches on to listeners. InsertCard fills
 * the slot, after a ClearCard, and connects the view's events to those of the slot. During a drag
 * draggableCardView_ stays set, while a listener sets isFilled_ to false. HandleDropped then lets
 * the listeners decide, and restores the card if the slot still has it.
 */
#include "ui/cards/deck/CardSlot.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "shell/pooling/PoolingManager.h"
#include "ui/cards/details/CardDetailTooltip.h"

namespace Qarn {

using Engine::SceneObject;

ENGINE_COMPONENT(CardSlot);

void CardSlot::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [this] {
        // A filled slot reports taps through its card, as ConnectTouches sets up.
        if (!isFilled_) Clicked(*this);
    });
}

void CardSlot::InsertCard(const Card& card) {
    const Card copy = card;  // it may be that of the view that goes back to the pool
    // Virtual, so a derived slot also drops what it has tied to the old card.
    ClearCard();
    auto& view = PoolingManager::GetPooledObject(draggableCardViewTemplate_, cardViewParent_.Get());
    draggableCardView_ = &view;
    isFilled_ = true;
    view.Draw(copy, CardView::ViewOption::Score, Object().GetRectTransform());
    view.GetCardView().SetAffinityFactors(affinityFactors_);
    view.DraggedOut.Add(this, [this](DraggableCardView& view) { OnCardDraggedOut(*this, view); });
    view.Dropped.Add(this, &CardSlot::HandleDropped);
    ConnectTouches(view.GetCardView());
}

void CardSlot::ConnectTouches(CardView& cardView) {
    cardView.Clicked.Add(this, [this](CardView&) { Clicked(*this); });
    cardView.LongPressed.Add(
        this, [](CardView& face) { OpenCardDetailTooltip(face.GetCard(), face.Object().GetRectTransform()); });
}

void CardSlot::HandleDropped(DraggableCardView& view, SceneObject* target) {
    const Engine::Ref<DraggableCardView> dropped = &view;
    OnCardDropped(*this, view, target);
    // A ClearCard by a listener ends the slot's hold on the view, and then there is nothing to
    // restore.
    if (!dropped || draggableCardView_.Get() != &view) return;
    // Nobody has taken the card.
    view.Object().SetParent(cardViewParent_.Get(), Engine::Keep::Local);
    view.Object().GetRectTransform().SetAnchoredPosition({0, 0});
    isFilled_ = true;
}

void CardSlot::ClearCard() {
    isFilled_ = false;
    // Also takes back a view that is being dragged. The member is null before the pool gets the
    // view, so code that runs during recycling finds an empty slot.
    if (draggableCardView_) PoolingManager::RecycleObject(std::exchange(draggableCardView_, nullptr).Get());
}

void CardSlot::SetAffinityFactors(const AffinityFactors& factors) {
    affinityFactors_ = factors;
    if (draggableCardView_) draggableCardView_->GetCardView().SetAffinityFactors(factors);
}

void CardSlot::SetGlow(bool on) { cardGlow_->SetActive(on); }

void CardSlot::OnDestroy() { ClearCard(); }

void CardSlot::Fields(Engine::FieldReader& f) {
    f("draggableCardViewTemplate", draggableCardViewTemplate_)("cardViewParent", cardViewParent_)("cardGlow",
                                                                                                  cardGlow_);
}

}  // namespace Qarn
