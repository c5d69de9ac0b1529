/*
 * Follows one finger and passes its events to the targets on the touched object and its parents,
 * innermost first. SetObject gathers the targets, Notify calls them, and Claim or a disabled layer
 * takes targets off the list, after which they get no more events.
 */
#include "engine/input/Touch.h"

#include <algorithm>
#include <utility>

#include "engine/Time.h"
#include "engine/base/Errors.h"
#include "engine/draw/Camera.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// The start can be dated back by one frame at most.
Touch::Touch(int finger, const Vec2& position, float secondsAgo)
    : finger_(finger),
      position_(position),
      start_(position),
      previousPosition_(position),
      startTime_(Time::RealNow() - std::min(secondsAgo, Time::RealDelta())) {}

void Touch::SetObject(SceneObject& object, Camera& camera, Component* layer) {
    object_ = &object;
    camera_ = &camera;
    layer_ = layer;
    for (SceneObject* parent = &object; parent; parent = parent->Parent()) {
        for (TouchTarget* target : parent->GetAll<TouchTarget>()) targets_.push_back(target);
    }
}

void Touch::MoveTo(const Vec2& position) {
    previousPosition_ = std::exchange(position_, position);
    travel_ = std::max(travel_, glm::distance(position, start_));
}

float Touch::Seconds() const { return static_cast<float>(Time::RealNow() - startTime_); }

Vec2 Touch::InWorld(const Vec2& position) const { return camera_ ? camera_->ScreenToWorld(position) : position; }

bool Touch::IsTapFor(const TouchTarget& target) {
    // The first target to ask is stored and keeps the tap, so inner targets win over outer ones.
    if (!tapped_) tapped_ = &target;
    return tapped_ == &target;
}

// A callback may cancel the touch for other targets, so each is checked before its call.
void Touch::Notify(Callback callback) {
    const bool blocked = layer_ && !layer_->IsActiveAndEnabled();
    // Loops over a copy, because callbacks can erase from targets_.
    for (const Ref<TouchTarget>& target : std::vector(targets_)) {
        if (blocked) {
            CancelFor(target);
        } else if (std::find(targets_.begin(), targets_.end(), target) != targets_.end()) {
            if (target && target->IsActiveAndEnabled()) CatchAndReport([&] { (target.Get()->*callback)(*this); });
        }
    }
}

void Touch::Claim(const TouchTarget& claimer) {
    for (const Ref<TouchTarget>& target : std::vector(targets_)) {
        if (target && target != &claimer && !target->Shares(claimer)) CancelFor(target);
    }
}

void Touch::CancelFor(const Ref<TouchTarget>& target) {
    // Erased before the call, so that a nested cancel doesn't reach the target twice. The
    // parameter must not refer into targets_, hence the copies in the callers.
    std::erase(targets_, target);
    if (target && target->IsActiveAndEnabled()) CatchAndReport([&] { target->OnCancel(*this); });
}

}  // namespace Engine
