#include "engine/input/Touches.h"

#include <algorithm>
#include <ranges>
#include <vector>

#include "engine/Screen.h"
#include "engine/base/Errors.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RendererGroup.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

ENGINE_COMPONENT(TouchLayer);
ENGINE_COMPONENT(FullScreenTouchLayer);

struct Touches::State {
    enum class Kind { Press, Move, Release, Lose, LoseAll };
    struct Deed {
        Kind kind;
        int finger;
        Vec2 position;
    };
    struct Hit {
        SceneObject* object = nullptr;
        Camera* camera = nullptr;
        Component* layer = nullptr;
    };

    State() {
        // Being the first handlers, these come before the others, and for the same list of handlers.
        pressed.Add([](Touch& touch) { touch.Tell(&TouchTarget::OnPress); });
        released.Add([](Touch& touch) { touch.Tell(&TouchTarget::OnRelease); });
    }

    void Handle(const Deed& deed);
    void Press(int finger, const Vec2& position);
    static Hit Find(const Vec2& position);
    static Hit FindFullScreen();

    std::vector<Deed> deeds;
    std::vector<std::unique_ptr<Touch>> down;
    Event<Touch&> pressed, released;
    bool multiTouch = true;
};

std::unique_ptr<Touches::State> Touches::state_;

void Touches::Start() { state_ = std::make_unique<State>(); }

void Touches::Press(int finger, const Vec2& position) {
    state_->deeds.push_back({State::Kind::Press, finger, position});
}

// A mouse can tell many times in a frame where it is; only the last one counts.
void Touches::Move(int finger, const Vec2& position) {
    auto& deeds = state_->deeds;
    if (!deeds.empty() && deeds.back().kind == State::Kind::Move && deeds.back().finger == finger) deeds.pop_back();
    deeds.push_back({State::Kind::Move, finger, position});
}

void Touches::Release(int finger) { state_->deeds.push_back({State::Kind::Release, finger, {}}); }
void Touches::Lose(int finger) { state_->deeds.push_back({State::Kind::Lose, finger, {}}); }
void Touches::LoseAll() { state_->deeds.push_back({State::Kind::LoseAll, 0, {}}); }

Event<Touch&>& Touches::Pressed() { return state_->pressed; }
Event<Touch&>& Touches::Released() { return state_->released; }

SceneObject* Touches::ObjectAt(const Vec2& position) { return State::Find(position).object; }

void Touches::SetMultiTouch(bool on) { state_->multiTouch = on; }

// A screen that doesn't know its size counts as that of a phone.
float Touches::PixelsPerCentimetre() {
    return Screen::Dpi() > 0 ? Screen::Dpi() / 2.54f : static_cast<float>(Screen::Height()) / 7;
}

void Touches::Update() {
    for (const State::Deed& deed : std::exchange(state_->deeds, {})) state_->Handle(deed);
    for (std::size_t i = 0; i < state_->down.size(); ++i) state_->down[i]->Tell(&TouchTarget::OnHold);
}

void Touches::State::Handle(const Deed& deed) {
    if (deed.kind == Kind::LoseAll) {
        while (!down.empty()) Handle({Kind::Lose, down.back()->Finger(), {}});
        return;
    }
    const auto place =
        std::find_if(down.begin(), down.end(), [&](auto& touch) { return touch->Finger() == deed.finger; });
    if (deed.kind == Kind::Press) {
        if (place != down.end()) Handle({Kind::Lose, deed.finger, {}});  // nobody told that it was lifted
        if (multiTouch || down.empty()) Press(deed.finger, deed.position);
        return;
    }
    if (place == down.end()) return;
    if (deed.kind == Kind::Move) {
        (*place)->MoveTo(deed.position);
        return (*place)->Tell(&TouchTarget::OnMove);
    }
    const std::unique_ptr<Touch> touch = std::move(*place);
    down.erase(place);
    if (deed.kind == Kind::Lose) return touch->Tell(&TouchTarget::OnLose);
    released(*touch);
}

void Touches::State::Press(int finger, const Vec2& position) {
    Touch& touch = *down.emplace_back(new Touch(finger, position));
    Hit hit;
    Guarded([&] { hit = Find(position); });
    if (!hit.object) hit = FindFullScreen();
    if (hit.object) touch.ComeDownOn(*hit.object, *hit.camera, hit.layer);
    pressed(touch);
}

Touches::State::Hit Touches::State::Find(const Vec2& position) {
    for (Camera* camera : Camera::All() | std::views::reverse) {
        auto* layer = camera->Object().Get<TouchLayer>();
        if (camera->GetTarget() || (layer && !layer->IsActiveAndEnabled())) continue;
        const Vec2 point = camera->ScreenToWorld(position);
        if (SceneObject* object = RendererList::World().TouchedSorted(point, camera->Layers())) {
            return {object, camera, layer};
        }
    }
    return {};
}

Touches::State::Hit Touches::State::FindFullScreen() {
    for (Camera* camera : Camera::All() | std::views::reverse) {
        auto* layer = camera->Object().Get<FullScreenTouchLayer>();
        if (layer && layer->IsActiveAndEnabled()) return {&camera->Object(), camera, layer};
    }
    return {};
}

}  // namespace Engine
