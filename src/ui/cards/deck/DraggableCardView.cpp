/*
 * Turns a transform gesture into a drag of the card. Draw sets the holder; Drag waits until the
 * finger has left it, then raises Clicked and DraggedOut and moves the object along. Drop ends the
 * drag when the gesture completes or is cancelled. isDraggedOut_ links the two, so a gesture that
 * stays inside the holder raises none of these events.
 */
#include "ui/cards/deck/DraggableCardView.h"

#include <utility>

#include "audio/AudioManager.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"
#include "shell/Game.h"

namespace Qarn {

using Engine::SceneObject, Engine::TransformGesture;

ENGINE_COMPONENT(DraggableCardView);

void DraggableCardView::OnCreate() {
    auto& gesture = Object().Require<TransformGesture>();
    gesture.Transformed.Add(this, &DraggableCardView::Drag);
    gesture.Completed.Add(this, [this](TransformGesture& gesture) {
        // The lookup runs before Drop lets the card take touches again, or it could find the card
        // itself.
        Drop(isDraggedOut_ ? Engine::Touches::ObjectAt(gesture.ScreenPosition()) : nullptr);
    });
    gesture.Cancelled.Add(this, [this](TransformGesture&) { Drop(holder_ ? &holder_->Object() : nullptr); });
}

void DraggableCardView::Draw(const Card& card, CardView::ViewOption viewOption, const Engine::RectTransform& holder) {
    holder_ = &holder;
    cardView_->Init(card, viewOption);
}

void DraggableCardView::SetProhibited(bool prohibited) { Part("Prohibited").SetActive(prohibited); }

void DraggableCardView::Drag(TransformGesture& gesture) {
    if (!isDraggable_) return;
    if (!isDraggedOut_) {
        if (holder_ && holder_->ContainsPoint(gesture.WorldPosition())) return;
        isDraggedOut_ = true;
        Audio().PlaySfx(SFX::CARD_SELECT);
        // Touches now reach what the card is held over.
        Object().Require<Engine::CanvasGroup>().SetTakesTouches(false);
        // Raised while the card still belongs to its holder, so listeners can select it. The glow
        // that this may bring is switched off again.
        cardView_->Clicked(*cardView_);
        cardView_->SetGlow(false);
        DraggedOut(*this);
    }
    Object().SetPosition({gesture.WorldPosition(), Object().Position().z});
}

void DraggableCardView::Drop(SceneObject* target) {
    if (!std::exchange(isDraggedOut_, false)) return;
    Object().Require<Engine::CanvasGroup>().SetTakesTouches(true);
    // Comes last, since a listener may recycle this view.
    Dropped(*this, target);
}

void DraggableCardView::ResetToPool() {
    PoolableObject::ResetToPool();
    SetDraggable(true);
    SetProhibited(false);
    DraggedOut.Clear();
    Dropped.Clear();
    cardView_->ResetCard();
    // By now Dropped has no listeners, so if the cancelled gesture runs Drop, nobody is told about
    // a view that is leaving.
    Object().Require<TransformGesture>().Cancel();
    Object().Require<Engine::CanvasGroup>().SetTakesTouches(true);
    isDraggedOut_ = false;
}

void DraggableCardView::Fields(Engine::FieldReader& f) { f("cardView", cardView_); }

}  // namespace Qarn
