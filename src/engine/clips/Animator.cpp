/*
 * Plays the states of an animator, one per layer, by moving each layer's clip time forward every
 * frame. Play and SetBool choose a state and apply its first values; Wake then measures the time
 * since and lets Advance go through events, loops and following states. Setters and operations
 * called on the way can call Play again or disable the animator. The layer's count of plays
 * reveals the former, and the code that was under way then stops.
 */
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

// A state written as plain text is only the name of its clip and keeps the defaults for the rest.
// A state without a clip throws, while what the clip names but the object lacks is reported one
// error at a time.
void ReadField(AnimatorState& state, const FieldData& data) {
    if (data.text) {
        ReadText(*data.text, state.clip);
    } else {
        SetFields(state, data.Element());
    }
    if (!state.clip) throw std::invalid_argument("a state needs a clip");
    for (const std::string& error : state.clip->ErrorsOn(*data.object)) data.Report(error);
}

void ReadField(AnimatorStates& states, const FieldData& data) {
    // The cast selects the reading of the underlying map; without it, this function would call
    // itself.
    ReadField(static_cast<OrderedMap<std::string, AnimatorState>&>(states), data);
    std::vector<std::string_view> names;
    for (const auto& [name, state] : states) names.push_back(name);
    // Checked only after all states are read, so a state can name one that is written after it.
    for (const auto& [name, state] : states) {
        if (!state.next.empty() && !states.Contains(state.next)) {
            throw std::invalid_argument(UnknownNameMessage("state", state.next, names));
        }
    }
}

void Animator::Fields(FieldReader& f) { f("states", states_)("speed", speed_); }

void Animator::OnEnable() {
    FrameWaiters::Instance().animators.Add(*this);
    for (const auto& [name, state] : states_) {
        if (state.starts) Play(name);
    }
}

void Animator::OnDisable() { Unlink(); }

void Animator::Play(std::string_view name) {
    const AnimatorState& state = states_.At(name);
    Layer& layer = layers_[state.layer];
    // Counted before the values are applied, so that an ApplyAt or Advance of this layer that is
    // still running, and led to this call, sees that its state was replaced.
    ++layer.plays;
    layer.playFrame = Time::Frame();
    StartState(layer, state);
    ApplyAt(layer, 0);
}

void Animator::SetBool(std::string_view name, bool value) {
    // Only a change starts states; setting the same value again doesn't restart them.
    if (std::exchange(bools_.GetOrAdd(name), value) == value) return;
    bool isUsed = false;
    for (const auto& [stateName, state] : states_) {
        // For "!open", expected is false and the name compared is "open", so the state plays when
        // open turns false.
        const bool expected = !state.when.starts_with('!');
        if (std::string_view(state.when).substr(expected ? 0 : 1) != name) continue;
        // A state that waits for the opposite value also counts, since the name is then known.
        isUsed = true;
        if (expected == value) Play(stateName);
    }
    if (!isUsed) throw std::invalid_argument(fmt::format("no state of '{}' waits for '{}'", Object().Name(), name));
}

// WaiterList removes what it wakes, so the animator adds itself again for the next frame.
void Animator::Wake() {
    // Done before the layers advance, so that an OnDisable that they cause unlinks the animator
    // again.
    FrameWaiters::Instance().animators.Add(*this);
    // Operations may call Play and so add layers meanwhile; a std::map keeps its iterators and
    // references valid then.
    for (auto& [index, layer] : layers_) {
        const float seconds = speed_ * Time::DeltaSince(layer.playFrame, Object().FollowsRealTime());
        if (!layer.state || seconds <= 0) continue;
        // Errors are caught for each layer, so that one failing layer doesn't stop the others.
        CatchAndReport([&] { Advance(layer, seconds); });
        if (!IsActiveAndEnabled()) return;
    }
}

// Leaves the layer's time as it is; the callers set it with ApplyAt afterwards. The layer points
// into states_, which must therefore not change while a state plays.
void Animator::StartState(Layer& layer, const AnimatorState& state) {
    layer.state = &state;
    layer.nextEvent = 0;
    state.clip->FindTargets(Object(), layer.targets);
}

// Processes all events and ends of clips that the layer has reached, one by one, with the values of that time applied.
void Animator::Advance(Layer& layer, float seconds) {
    float time = layer.time + seconds * layer.state->speed;
    while (true) {
        const Clip& clip = *layer.state->clip;
        // Events come before the end of the clip. As a clip is at least as long as the time of its
        // last event, none is lost when it loops or ends.
        if (layer.nextEvent < clip.events.size() && clip.events[layer.nextEvent].time <= time) {
            const ClipEvent& event = clip.events[layer.nextEvent++];
            // The object gets the values of the event's time first, so the operation sees it as it
            // is at that moment. nextEvent has already moved on, so an operation that throws isn't
            // repeated.
            if (!ApplyAt(layer, event.time)) return;
            const int plays = layer.plays;
            CatchAndReport([&] { Operation::Find(Object(), event.operation)(); });
            // If the operation played another state in this layer, time belongs to the old one and
            // must not be applied.
            if (layer.plays != plays || !IsActiveAndEnabled()) return;
        } else if (time < clip.length) {
            ApplyAt(layer, time);
            return;
        } else if (clip.loop) {
            // Keeps what goes beyond the end: in a clip of 2 seconds, 2.1 becomes 0.1. The loop
            // ends because clips that are read from files have a minimum length.
            time -= clip.length;
            layer.nextEvent = 0;
        } else {
            if (!ApplyAt(layer, clip.length)) return;
            // The layer is empty from here on, so without a next state it rests with the last
            // values applied.
            const AnimatorState& ended = *std::exchange(layer.state, nullptr);
            if (ended.next.empty()) return;
            StartState(layer, states_.At(ended.next));
            // Converts the time beyond the end to the next state's speed: 0.2 at speed 2 are 0.1
            // real seconds, which are 0.05 at speed 0.5. The loop goes on with it, so several
            // short clips can pass in one frame.
            time = (time - clip.length) / ended.speed * layer.state->speed;
        }
    }
}

// Activating or deactivating an object can start another state.
bool Animator::ApplyAt(Layer& layer, float time) {
    layer.time = time;
    const int plays = layer.plays;
    // plays is compared before each target, because Play fills the layer's targets anew and the
    // remaining ones would get a time of the old state.
    for (std::size_t i = 0; i < layer.targets.size() && layer.plays == plays; ++i) layer.targets[i].ApplyAt(time);
    return layer.plays == plays;
}

}  // namespace Engine
