#include "engine/ui/controls/Control.h"

#include <utility>

#include "engine/input/Touches.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace Engine {

void Control::SetInteractable(bool interactable) {
    if (std::exchange(interactable_, interactable) != interactable) ShowState();
}

bool Control::Reacts() const {
    if (!interactable_ || !IsActiveAndEnabled()) return false;
    for (const SceneObject* above = &Object(); above; above = above->Parent()) {
        auto* group = above->Get<CanvasGroup>();
        if (group && group->IsEnabled() && !group->IsInteractable()) return false;
    }
    return true;
}

void Control::Tap() {
    if (!Reacts()) return;
    if (PlaySound && !sound_.name.empty()) PlaySound(sound_);
    OnTap();
}

void Control::BaseOnEnable() {
    TouchArea::Ensure(Object());
    ShowState();
}

void Control::BaseOnDisable() {
    touch_ = nullptr;
    SetPressed(false);
}

void Control::OnPress(Touch& touch) {
    if (!touch.IsTapFor(*this) || touch_) return;
    touch_ = &touch;
    SetPressed(Reacts());
}

// A finger at its edge stays on it, though it has become smaller.
void Control::OnMove(Touch& touch) {
    if (&touch == touch_) SetPressed(Reacts() && (touch.Travel() <= Touches::MaxTapTravel() || IsUnder(touch)));
}

void Control::OnRelease(Touch& touch) {
    if (&touch != touch_) return;
    OnLose(touch);
    if (IsUnder(touch)) Tap();
}

void Control::OnLose(Touch& touch) {
    if (&touch != touch_) return;
    touch_ = nullptr;
    SetPressed(false);
}

bool Control::IsUnder(const Touch& touch) const {
    const SceneObject* object = Touches::ObjectAt(touch.Position());
    return object && object->IsChildOf(Object());
}

void Control::SetPressed(bool pressed) {
    if (std::exchange(pressed_, pressed) == pressed) return;
    // Whoever scales it meanwhile has the last word.
    SceneObject& object = Object();
    if (pressed) {
        normalScale_ = object.LocalScale();
        object.SetLocalScale(normalScale_ * pressedScale_);
    } else if (object.LocalScale() == normalScale_ * pressedScale_) {
        object.SetLocalScale(normalScale_);
    }
    ShowState();
}

// Controls on it have looks of their own.
void Control::ShowState() {
    const Color tint = !interactable_ ? disabledTint_ : pressed_ ? pressedTint_ : Color();
    for (Graphic* graphic : Object().GetAllInChildren<Graphic>(Search::All)) {
        if (graphic->Object().GetInParents<Control>() == this) graphic->SetTint(tint);
    }
    if (auto* image = Object().Get<Image>()) {
        image->SetOverrideSprite(!interactable_ ? disabledSprite_ : pressed_ ? pressedSprite_ : Sprite());
    }
}

void Control::Fields(FieldReader& f) {
    f("interactable", interactable_)("sound", sound_.name)("pressedScale", pressedScale_);
    f("pressedTint", pressedTint_)("pressedSprite", pressedSprite_);
    f("disabledTint", disabledTint_)("disabledSprite", disabledSprite_);
}

}  // namespace Engine
