#include "engine/clips/Animator.h"

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

#include "engine/async/FrameWaiters.h"
#include "engine/base/Errors.h"
#include "engine/base/Names.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Operation.h"

namespace Engine {

ENGINE_COMPONENT(Animator);

void AnimatorState::Fields(FieldReader& f) {
    f("clip", clip)("speed", speed)("next", next)("when", when)("starts", starts)("layer", layer);
}

void ReadField(AnimatorState& state, const FieldData& data) {
    if (data.text) {
        ReadText(*data.text, state.clip);
    } else {
        SetFields(state, data.Element());
    }
    if (!state.clip) throw std::invalid_argument("a state needs a clip");
    for (const std::string& fault : state.clip->FaultsOn(*data.object)) data.Report(fault);
}

void ReadField(AnimatorStates& states, const FieldData& data) {
    ReadField(static_cast<OrderedMap<std::string, AnimatorState>&>(states), data);
    std::vector<std::string_view> names;
    for (const auto& [name, state] : states) names.push_back(name);
    for (const auto& [name, state] : states) {
        if (!state.next.empty() && !states.Contains(state.next)) {
            throw std::invalid_argument(UnknownNameMessage("state", state.next, names));
        }
    }
}

void Animator::Fields(FieldReader& f) { f("states", states_)("speed", speed_)("realTime", realTime_); }

void Animator::OnEnable() {
    FrameWaiters::Instance().animators.Add(*this);
    for (const auto& [name, state] : states_) {
        if (state.starts) Play(name);
    }
}

void Animator::OnDisable() { Leave(); }

void Animator::Play(std::string_view name) {
    const AnimatorState& state = states_.At(name);
    Layer& layer = layers_[state.layer];
    ++layer.plays;
    layer.playFrame = Time::Frame();
    Enter(layer, state);
    ShowAt(layer, 0);
}

void Animator::SetBool(std::string_view name, bool value) {
    if (std::exchange(bools_.GetOrAdd(name), value) == value) return;
    bool isKnown = false;
    for (const auto& [stateName, state] : states_) {
        const bool wanted = !state.when.starts_with('!');
        if (std::string_view(state.when).substr(wanted ? 0 : 1) != name) continue;
        isKnown = true;
        if (wanted == value) Play(stateName);
    }
    if (!isKnown) throw std::invalid_argument(fmt::format("no state of '{}' waits for '{}'", Object().Name(), name));
}

// It was taken off the list, to wait for the next frame.
void Animator::Wake() {
    FrameWaiters::Instance().animators.Add(*this);
    for (auto& [number, layer] : layers_) {
        const float seconds = speed_ * Time::DeltaSince(layer.playFrame, realTime_);
        if (!layer.state || seconds <= 0) continue;
        Guarded([&] { Advance(layer, seconds); });
        if (!IsActiveAndEnabled()) return;
    }
}

void Animator::Enter(Layer& layer, const AnimatorState& state) {
    layer.state = &state;
    layer.nextEvent = 0;
    state.clip->FindTargets(Object(), layer.targets);
}

// Passes the events and ends that have fallen due, one by one, each with things as they are at its time.
void Animator::Advance(Layer& layer, float seconds) {
    float time = layer.time + seconds * layer.state->speed;
    while (true) {
        const Clip& clip = *layer.state->clip;
        if (layer.nextEvent < clip.events.size() && clip.events[layer.nextEvent].time <= time) {
            const ClipEvent& event = clip.events[layer.nextEvent++];
            if (!ShowAt(layer, event.time)) return;
            const int plays = layer.plays;
            Guarded([&] { Operation::Find(Object(), event.operation)(); });
            if (layer.plays != plays || !IsActiveAndEnabled()) return;
        } else if (time < clip.length) {
            ShowAt(layer, time);
            return;
        } else if (clip.loop) {
            time -= clip.length;
            layer.nextEvent = 0;
        } else {
            if (!ShowAt(layer, clip.length)) return;
            const AnimatorState& ended = *std::exchange(layer.state, nullptr);
            if (ended.next.empty()) return;
            Enter(layer, states_.At(ended.next));
            time = (time - clip.length) / ended.speed * layer.state->speed;
        }
    }
}

// What appears or vanishes can make it play something else.
bool Animator::ShowAt(Layer& layer, float time) {
    layer.time = time;
    const int plays = layer.plays;
    for (std::size_t i = 0; i < layer.targets.size() && layer.plays == plays; ++i) layer.targets[i].ShowAt(time);
    return layer.plays == plays;
}

}  // namespace Engine
