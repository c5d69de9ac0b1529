#pragma once

#include "engine/base/Event.h"
#include "shell/pooling/PoolableObject.h"
#include "ui/cards/CardView.h"

namespace Engine {
class RectTransform;
class TransformGesture;
}  // namespace Engine

namespace Qarn {

// Component of ui/DraggableCard, a card that follows the finger once it was dragged out of its holder: a slot of a
// deck, or a list.
class DraggableCardView final : public PoolableObject {
public:
    // The card has left its holder, after its Clicked event. The handler moves it to an object in front of all others.
    Engine::Event<DraggableCardView&> DraggedOut;
    // With the object under the finger, or null. If the drag was interrupted, for example because the screen was
    // hidden, it is the holder: the card goes back to where it was.
    Engine::Event<DraggableCardView&, Engine::SceneObject*> Dropped;

    CardView& GetCardView() const { return *cardView_; }
    void Draw(const Card& card, CardView::ViewOption viewOption, const Engine::RectTransform& holder);
    void SetDraggable(bool draggable) { isDraggable_ = draggable; }
    // Crosses the card out.
    void SetProhibited(bool prohibited);

    void ResetToPool() override;
    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void Drag(Engine::TransformGesture& gesture);
    void Drop(Engine::SceneObject* target);

    Engine::Ref<CardView> cardView_;
    Engine::Ref<const Engine::RectTransform> holder_;
    bool isDraggedOut_ = false, isDraggable_ = true;
};

}  // namespace Qarn
