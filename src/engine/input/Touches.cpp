/*
 * Collects presses, moves, releases and wheel turns in a queue, which State::Update replays in
 * order. A press creates a Touch and looks once for the object under it; later events of that
 * finger find the Touch by its finger number. The search goes through the cameras from last to
 * first, and a camera with a FullScreenTouchLayer catches what hit nothing. The queue, the current
 * touches and the handlers live in State, which the static functions reach through Instance().
 */
#include "engine/input/Touches.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/Screen.h"
#include "engine/base/Errors.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RendererGroup.h"
#include "engine/input/TouchesState.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

ENGINE_COMPONENT(TouchLayer);
ENGINE_COMPONENT(FullScreenTouchLayer);

namespace {

// Whether an object only lies behind or around the control, and isn't part of another control next to it.
bool IsBackgroundOf(const SceneObject& control, const SceneObject& object) {
    const auto* target = object.GetInParents<TouchTarget>();
    if (!target || control.IsChildOf(target->Object())) return true;
    const Vec2 center = control.GetRectTransform().WorldBounds().Center();
    // Here the object belongs to another target, which gives way only if it covers the control's
    // centre. For a control from x = 40 to 60, a row from 0 to 200 contains the centre 50 and
    // counts as background; a neighbour from 62 to 100 doesn't and keeps the touch.
    return target->Object().HasRectTransform() && target->Object().GetRectTransform().ContainsPoint(center);
}

// The frontmost object at a point in world space. A touch on the background beside a small control hits the control.
SceneObject* ObjectAtPoint(const Vec2& point, LayerMask layers) {
    RendererList& renderers = RendererList::World();
    SceneObject* object = renderers.HitTestSorted({point, layers});
    SceneObject* control = renderers.HitTestSorted({point, layers, true});
    // If the first test hits nothing, the result of the second stands, even if it is null.
    return !object || IsBackgroundOf(*control, *object) ? control : object;
}

}  // namespace

Touches::State::State() {
    // These are the first handlers, so the touched object gets its callbacks before the other handlers.
    pressed.Add([](Touch& touch) { touch.Notify(&TouchTarget::OnPress); });
    released.Add([](Touch& touch) { touch.Notify(&TouchTarget::OnRelease); });
}

void Touches::Press(int finger, const Vec2& position, float secondsAgo) {
    State::Instance().events.push_back({State::Kind::Press, finger, position, 0, secondsAgo});
}

// A mouse may report several moves in a frame. Only the last one is kept.
void Touches::Move(int finger, const Vec2& position) {
    auto& events = State::Instance().events;
    // Only the newest event is replaced, so a move can't jump over a press or release. If fingers
    // 1, 2 and 1 move in turn, all three events stay.
    if (!events.empty() && events.back().kind == State::Kind::Move && events.back().finger == finger) events.pop_back();
    events.push_back({State::Kind::Move, finger, position});
}

void Touches::Release(int finger) { State::Instance().events.push_back({State::Kind::Release, finger, {}}); }
void Touches::Cancel(int finger) { State::Instance().events.push_back({State::Kind::Cancel, finger, {}}); }
void Touches::TurnWheel(const Vec2& position, float steps) {
    State::Instance().events.push_back({State::Kind::Wheel, 0, position, steps});
}
// Takes its turn in the queue: touches pressed before it are cancelled, a press queued after it
// survives.
void Touches::State::CancelAll() { events.push_back({Kind::CancelAll, 0, {}}); }

Event<Touch&>& Touches::Pressed() { return State::Instance().pressed; }
Event<Touch&>& Touches::Released() { return State::Instance().released; }

// Leaves out the full-screen layers, so this can be null where a press would still reach a
// camera's object.
SceneObject* Touches::ObjectAt(const Vec2& position) { return State::Find(position).object; }

// Checked only when a finger comes down; touches that already exist go on.
void Touches::SetMultiTouch(bool on) { State::Instance().multiTouch = on; }

// If the resolution is unknown, the screen is assumed to be 7 cm high, like that of a phone.
float Touches::PixelsPerCentimetre() {
    // 254 dpi give 100 pixels per centimetre; an unknown resolution and a height of 1120 pixels
    // give 160.
    return Screen::Dpi() > 0 ? Screen::Dpi() / 2.54f : static_cast<float>(Screen::Height()) / 7;
}

void Touches::State::Update() {
    // The queue is emptied first, so events that a callback adds go into a fresh list and wait for
    // the next Update.
    for (const TouchEvent& event : std::exchange(events, {})) Handle(event);
    // Runs after the events, so a new touch gets OnHold in the same frame as OnPress. The index
    // and the repeated size check keep the loop valid if a callback changes the list.
    for (std::size_t i = 0; i < touches.size(); ++i) touches[i]->Notify(&TouchTarget::OnHold);
}

void Touches::State::Handle(const TouchEvent& event) {
    // Each nested call removes one touch, the newest first, until none is left.
    if (event.kind == Kind::CancelAll) {
        while (!touches.empty()) Handle({Kind::Cancel, touches.back()->Finger(), {}});
        return;
    }
    if (event.kind == Kind::Wheel) return TurnWheel(event.position, event.wheelSteps);
    const auto found =
        std::find_if(touches.begin(), touches.end(), [&](auto& touch) { return touch->Finger() == event.finger; });
    if (event.kind == Kind::Press) {
        // Keeps finger numbers unique in the list. The nested call erases the element, so found
        // must not be used after it.
        if (found != touches.end()) Handle({Kind::Cancel, event.finger, {}});  // its release was never reported
        if (multiTouch || touches.empty()) Press(event);
        return;
    }
    // Also drops the moves and the release of a finger that was ignored because multi-touch is
    // off.
    if (found == touches.end()) return;
    if (event.kind == Kind::Move) {
        (*found)->MoveTo(event.position);
        return (*found)->Notify(&TouchTarget::OnMove);
    }
    // The touch leaves the list before its last callbacks and is destroyed when this function
    // returns, so handlers must not keep a reference to it.
    const std::unique_ptr<Touch> touch = std::move(*found);
    touches.erase(found);
    // A cancelled touch doesn't raise Released.
    if (event.kind == Kind::Cancel) return touch->Notify(&TouchTarget::OnCancel);
    released(*touch);
}

void Touches::State::Press(const TouchEvent& event) {
    // The reference is to the Touch on the heap, not to its place in the vector, so it survives
    // growth of the list.
    Touch& touch = *touches.emplace_back(new Touch(event.finger, event.position, event.secondsAgo));
    const Hit hit = FindTouched(event.position);
    // Without a hit the touch has no object, but Pressed is raised all the same.
    if (hit.object) touch.SetObject(*hit.object, *hit.camera, hit.layer);
    pressed(touch);
}

void Touches::State::TurnWheel(const Vec2& position, float steps) {
    // Offers the wheel to the object and then to its parents, until a target reports that it has
    // used it.
    for (SceneObject* object = FindTouched(position).object; object; object = object->Parent()) {
        for (TouchTarget* target : object->GetAll<TouchTarget>()) {
            bool isUsed = false;
            if (target->IsActiveAndEnabled()) CatchAndReport([&] { isUsed = target->OnWheel(position, steps); });
            if (isUsed) return;
        }
    }
}

Touches::State::Hit Touches::State::FindTouched(const Vec2& position) {
    Hit hit;
    CatchAndReport([&] { hit = Find(position); });
    // An exception in Find leaves the hit empty, so the full-screen layers get their chance then,
    // too.
    return hit.object ? hit : FindFullScreen();
}

Touches::State::Hit Touches::State::Find(const Vec2& position) {
    for (Camera* camera : Camera::All() | std::views::reverse) {
        auto* layer = camera->Object().Get<TouchLayer>();
        // A camera without a TouchLayer takes part; only a disabled layer excludes it. The layer
        // in the hit may therefore be null.
        if (camera->GetTarget() || (layer && !layer->IsActiveAndEnabled())) continue;
        const Vec2 point = camera->ScreenToWorld(position);
        if (SceneObject* object = ObjectAtPoint(point, camera->Layers())) {
            return {object, camera, layer};
        }
    }
    return {};
}

Touches::State::Hit Touches::State::FindFullScreen() {
    for (Camera* camera : Camera::All() | std::views::reverse) {
        auto* layer = camera->Object().Get<FullScreenTouchLayer>();
        // Here the layer is required, and the camera's own object becomes the touched one.
        if (layer && layer->IsActiveAndEnabled()) return {&camera->Object(), camera, layer};
    }
    return {};
}

}  // namespace Engine
