#include "engine/input/Gestures.h"

#include <algorithm>

namespace Engine {

ENGINE_COMPONENT(TapGesture);
ENGINE_COMPONENT(LongPressGesture);
ENGINE_COMPONENT(PressGesture);
ENGINE_COMPONENT(ReleaseGesture);
ENGINE_COMPONENT(TransformGesture);

namespace {

struct Spread {
    Vec2 middle{0, 0};
    float width = 0;  // how far the fingers are from the middle, all together
};

template <class Fingers, class GetPoint>
Spread SpreadOf(const Fingers& fingers, GetPoint getPoint) {
    Spread spread;
    for (const auto& finger : fingers) spread.middle += getPoint(finger) / static_cast<float>(fingers.size());
    for (const auto& finger : fingers) spread.width += glm::distance(getPoint(finger), spread.middle);
    return spread;
}

}  // namespace

void Gesture::AddFriend(Gesture& other) {
    friends_.push_back(&other);
    other.friends_.push_back(this);
}

bool Gesture::Shares(const TouchTarget& claimer) const {
    return std::find(friends_.begin(), friends_.end(), &claimer) != friends_.end();
}

void Gesture::OnPress(Touch& touch) {
    fingers_.push_back({&touch, touch.Position()});
    screenPosition_ = touch.Position();
}

bool Gesture::Follows(const Touch& touch) const {
    return std::any_of(fingers_.begin(), fingers_.end(), [&](const Finger& finger) { return finger.touch == &touch; });
}

bool Gesture::Forget(const Touch& touch) {
    if (std::erase_if(fingers_, [&](const Finger& finger) { return finger.touch == &touch; }) == 0) return false;
    if (fingers_.empty()) screenPosition_ = touch.Position();
    return true;
}

void StillGesture::OnPress(Touch& touch) {
    Gesture::OnPress(touch);
    if (fingers_.size() > 1) Cancel();
}

bool StillGesture::IsStill(const Touch& touch) const {
    return touch.Travel() <= distanceLimit_ * Touches::PixelsPerCentimetre();
}

void TapGesture::OnPress(Touch& touch) {
    if (touch.IsTapFor(*this)) StillGesture::OnPress(touch);
}

void TapGesture::OnRelease(Touch& touch) {
    if (Forget(touch) && IsStill(touch)) Tapped(*this);
}

void LongPressGesture::OnHold(Touch& touch) {
    if (touch.Seconds() < Duration || !Forget(touch) || !IsStill(touch)) return;
    touch.Claim(*this);
    LongPressed(*this);
}

void PressGesture::OnPress(Touch& touch) {
    Gesture::OnPress(touch);
    if (fingers_.size() == 1) Pressed(*this);
}

void ReleaseGesture::OnRelease(Touch& touch) {
    if (Forget(touch) && fingers_.empty()) Released(*this);
}

void ReleaseGesture::OnLose(Touch& touch) {
    if (Forget(touch) && fingers_.empty()) Lost(*this);
}

bool TransformGesture::Shares(const TouchTarget& claimer) const {
    return Gesture::Shares(claimer) || !dynamic_cast<const LongPressGesture*>(&claimer);
}

void TransformGesture::OnPress(Touch& touch) {
    if (fingers_.empty()) begun_ = false;
    SeeAll();
    Gesture::OnPress(touch);
}

void TransformGesture::SeeAll() {
    for (Finger& finger : fingers_) finger.seen = finger.touch->Position();
}

void TransformGesture::OnMove(Touch& touch) {
    if (!Follows(touch)) return;
    begun_ = begun_ || touch.Travel() > Touches::MaxTapTravel();
    if (!begun_) return;
    const Spread before = SpreadOf(fingers_, [](const Finger& finger) { return finger.seen; });
    const Spread now = SpreadOf(fingers_, [](const Finger& finger) { return finger.touch->Position(); });
    SeeAll();
    screenPosition_ = now.middle;
    deltaPosition_ = now.middle - before.middle;
    deltaScale_ = before.width > 0 && now.width > 0 ? now.width / before.width : 1;
    Transformed(*this);
}

void TransformGesture::OnRelease(Touch& touch) {
    if (Forget(touch) && fingers_.empty() && begun_) Completed(*this);
}

}  // namespace Engine
