/*
 * Turns touches into taps and shows the state of the control through tint, sprite and scale. A
 * press is tracked for one touch at a time: moving off the control shows it as released, moving
 * back presses it again, and a release over it calls Tap, which checks Reacts before it runs
 * OnTap. Changes of state go through ShowState, while SetPressed also starts the scale animation.
 */
#include "engine/ui/controls/Control.h"

#include <utility>

#include "engine/input/Touches.h"
#include "engine/templates/FieldReader.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace Engine {

namespace {

constexpr float SinkDuration = 0.05f, SpringDuration = 0.25f;  // in seconds

}  // namespace

void Control::SetInteractable(bool interactable) {
    if (std::exchange(interactable_, interactable) != interactable) ShowState();
}

void Control::SetGrey(bool grey) {
    if (std::exchange(grey_, grey) != grey) ShowState();
}

bool Control::Reacts() const {
    if (!interactable_ || !IsActiveAndEnabled()) return false;
    for (const SceneObject* parent = &Object(); parent; parent = parent->Parent()) {
        auto* group = parent->Get<CanvasGroup>();
        // A group whose own component is disabled doesn't block anything.
        if (group && group->IsEnabled() && !group->IsInteractable()) return false;
    }
    return true;
}

void Control::Tap() {
    if (!Reacts()) return;
    if (PlaySound && !sound_.name.empty()) PlaySound(sound_);
    OnTap();
}

void Control::BaseOnEnable() { ShowState(); }

void Control::BaseOnDisable() {
    touch_ = nullptr;
    SetPressed(false);
}

void Control::OnPress(Touch& touch) {
    if (!touch.IsTapFor(*this) || touch_) return;
    touch_ = &touch;
    SetPressed(Reacts());
}

void Control::OnMove(Touch& touch) {
    if (&touch == touch_) SetPressed(Reacts() && IsUnder(touch));
}

void Control::OnRelease(Touch& touch) {
    if (&touch != touch_) return;
    // Comes before Tap, so that the press is already over when OnTap runs arbitrary handlers.
    OnCancel(touch);
    if (IsUnder(touch)) Tap();
}

void Control::OnCancel(Touch& touch) {
    if (&touch != touch_) return;
    touch_ = nullptr;
    SetPressed(false);
}

// A control gets smaller while it is pressed, but touches count for all of its usual size.
bool Control::IsUnder(const Touch& touch) const {
    SceneObject& object = Object();
    const Vec3 scale = object.LocalScale();
    // The hit test needs the usual size. With a scale of 0.92, a control 100 wide ends 46 from its
    // centre instead of 50, so a finger at 48 would slip off just by pressing. The current scale
    // is put back right after the test.
    const bool isScaled = scaling_.IsAlive() || (pressed_ && scale == normalScale_ * pressedScale_);
    if (isScaled) object.SetLocalScale(normalScale_);
    const SceneObject* touched = Touches::ObjectAt(touch.Position());
    if (isScaled) object.SetLocalScale(scale);
    return touched && touched->IsChildOf(object);
}

void Control::SetPressed(bool pressed) {
    if (std::exchange(pressed_, pressed) == pressed) return;
    ShowState();
    SceneObject& object = Object();
    // During an animation the current scale is an intermediate one. Storing it as normal would
    // make the control smaller with each quick tap.
    if (pressed && !scaling_.IsAlive()) normalScale_ = object.LocalScale();
    // If no animation runs and the scale isn't the pressed one, other code has set it, and
    // springing back would overwrite that.
    const bool wasScaledByOthers = !scaling_.IsAlive() && object.LocalScale() != normalScale_ * pressedScale_;
    if (pressedScale_ == 1 || (!pressed && wasScaledByOthers)) return;
    scaling_.Kill();
    scaling_ = pressed ? ScaleTo(object, normalScale_ * pressedScale_, SinkDuration)
                       : ScaleTo(object, normalScale_, SpringDuration).SetEase(Ease::OutBack);
}

// Graphics that belong to other controls inside this one aren't changed.
void Control::ShowState() {
    TouchArea::Ensure(Object()).SetMinTouchSize(interactable_ ? MinTouchSize : 0);
    const bool looksDisabled = !interactable_ || grey_;
    // The disabled look has priority over the pressed one.
    const Color tint = looksDisabled ? disabledTint_ : pressed_ ? pressedTint_ : Color();
    for (Graphic* graphic : Object().GetAllInChildren<Graphic>(Search::All)) {
        if (graphic->Object().GetInParents<Control>() == this) graphic->SetTint(tint);
    }
    if (auto* image = Object().Get<Image>()) {
        image->SetOverrideSprite(looksDisabled ? disabledSprite_ : pressed_ ? pressedSprite_ : Sprite());
    }
}

void Control::Fields(FieldReader& f) {
    f("interactable", interactable_)("sound", sound_.name)("pressedScale", pressedScale_);
    f("pressedTint", pressedTint_)("pressedSprite", pressedSprite_);
    f("disabledTint", disabledTint_)("disabledSprite", disabledSprite_);
}

}  // namespace Engine
