/*
 * Recognises taps, long presses, the first press, the last release, and drags or pinches from the
 * events of touches. A gesture lists the fingers it follows in fingers_: OnPress adds one, and a
 * release, a cancel or a broken rule removes it. Later events for a finger that is no longer
 * listed have no effect, so Cancel just clears the list.
 */
#include "engine/input/Gestures.h"

#include <algorithm>

namespace Engine {

ENGINE_COMPONENT(TapGesture);
ENGINE_COMPONENT(LongPressGesture);
ENGINE_COMPONENT(PressGesture);
ENGINE_COMPONENT(ReleaseGesture);
ENGINE_COMPONENT(TransformGesture);

namespace {

// How several fingers are distributed.
struct Spread {
    Vec2 center{0, 0};
    float width = 0;  // sum of their distances from the center
};

template <class Fingers, class GetPoint>
Spread SpreadOf(const Fingers& fingers, GetPoint getPoint) {
    Spread spread;
    // The centre is the mean of the points. For x positions 0 and 100 it is 50, and the width is
    // 50 + 50 = 100. With one finger the width is 0.
    for (const auto& finger : fingers) spread.center += getPoint(finger) / static_cast<float>(fingers.size());
    for (const auto& finger : fingers) spread.width += glm::distance(getPoint(finger), spread.center);
    return spread;
}

}  // namespace

void Gesture::AddFriend(Gesture& other) {
    // Registered on both sides, because only the target is asked whether it shares, not the
    // claimer.
    friends_.push_back(&other);
    other.friends_.push_back(this);
}

bool Gesture::Shares(const TouchTarget& claimer) const {
    return std::find(friends_.begin(), friends_.end(), &claimer) != friends_.end();
}

void Gesture::OnPress(Touch& touch) {
    fingers_.push_back({&touch, touch.Position()});
    SetPosition(touch, touch.Position());
}

void Gesture::SetPosition(const Touch& touch, const Vec2& screenPosition) {
    screenPosition_ = screenPosition;
    worldPosition_ = touch.InWorld(screenPosition);
}

bool Gesture::HasFinger(const Touch& touch) const {
    return std::any_of(fingers_.begin(), fingers_.end(), [&](const Finger& finger) { return finger.touch == &touch; });
}

bool Gesture::RemoveFinger(const Touch& touch) {
    if (std::erase_if(fingers_, [&](const Finger& finger) { return finger.touch == &touch; }) == 0) return false;
    // Keeps the position of the last finger for handlers that run after its release.
    if (fingers_.empty()) SetPosition(touch, touch.Position());
    return true;
}

void StillGesture::OnPress(Touch& touch) {
    Gesture::OnPress(touch);
    // A second finger ends the gesture for both.
    if (fingers_.size() > 1) Cancel();
}

bool StillGesture::IsStill(const Touch& touch) {
    return touch.Travel() <= Touches::MaxTapTravelCentimetres * Touches::PixelsPerCentimetre();
}

void TapGesture::OnPress(Touch& touch) {
    if (touch.IsTapFor(*this)) StillGesture::OnPress(touch);
}

void TapGesture::OnRelease(Touch& touch) {
    if (RemoveFinger(touch) && IsStill(touch)) Tapped(*this);
}

void LongPressGesture::OnHold(Touch& touch) {
    // Removing the finger makes this happen once per press, and a finger that has moved too far by
    // now is given up.
    if (touch.Seconds() < Duration || !RemoveFinger(touch) || !IsStill(touch)) return;
    touch.Claim(*this);
    LongPressed(*this);
}

void PressGesture::OnPress(Touch& touch) {
    Gesture::OnPress(touch);
    if (fingers_.size() == 1) Pressed(*this);
}

void ReleaseGesture::OnRelease(Touch& touch) {
    if (RemoveFinger(touch) && fingers_.empty()) Released(*this);
}

void ReleaseGesture::OnCancel(Touch& touch) {
    if (RemoveFinger(touch) && fingers_.empty()) Cancelled(*this);
}

bool TransformGesture::Shares(const TouchTarget& claimer) const {
    return Gesture::Shares(claimer) || !dynamic_cast<const LongPressGesture*>(&claimer);
}

void TransformGesture::OnPress(Touch& touch) {
    if (fingers_.empty()) started_ = false;
    UpdateLastPositions();
    Gesture::OnPress(touch);
}

void TransformGesture::UpdateLastPositions() {
    for (Finger& finger : fingers_) finger.lastPosition = finger.touch->Position();
}

void TransformGesture::OnMove(Touch& touch) {
    if (!HasFinger(touch)) return;
    started_ = started_ || touch.Travel() > Touches::MaxTapTravel();
    if (!started_) return;
    // Both spreads use the same fingers, so adding or lifting one causes no jump.
    const Spread before = SpreadOf(fingers_, [](const Finger& finger) { return finger.lastPosition; });
    const Spread now = SpreadOf(fingers_, [](const Finger& finger) { return finger.touch->Position(); });
    UpdateLastPositions();
    SetPosition(touch, now.center);
    deltaPosition_ = now.center - before.center;
    // With one finger both widths are 0, and the factor stays 1. Widths of 100 and then 200 give
    // 2.
    deltaScale_ = before.width > 0 && now.width > 0 ? now.width / before.width : 1;
    Transformed(*this);
}

void TransformGesture::OnRelease(Touch& touch) {
    if (RemoveFinger(touch) && fingers_.empty() && started_) Completed(*this);
}

void TransformGesture::OnCancel(Touch& touch) {
    if (RemoveFinger(touch) && fingers_.empty() && started_) Cancelled(*this);
}

void TransformGesture::OnDisable() {
    // Has to be read before Cancel, which empties the list.
    const bool isInterrupted = !fingers_.empty() && started_;
    Cancel();
    if (isInterrupted) Cancelled(*this);
}

}  // namespace Engine
