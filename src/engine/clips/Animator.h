#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Time.h"
#include "engine/async/Waiter.h"
#include "engine/base/OrderedMap.h"
#include "engine/clips/Clip.h"
#include "engine/scene/Component.h"

namespace Engine {

// A state of an animator: a clip, and how to play it.
struct AnimatorState {
    void Fields(FieldReader& f);

    float Length() const { return clip->length / speed; }

    std::shared_ptr<const Clip> clip;
    float speed = 1;
    std::string next;     // state to play after this one; if empty, the last values stay
    std::string when;     // name of a bool that starts this state when it becomes true, or false if written "!name"
    bool starts = false;  // plays whenever the object becomes active
    int layer = 0;        // layers play at the same time; a new state replaces the old one of its layer
};

// The states of an animator by name.
struct AnimatorStates : OrderedMap<std::string, AnimatorState> {};

// Plays clips, which animate its object and the objects below it. README.md describes the files.
class Animator final : public Component, private Waiter {
public:
    // Plays a state from the beginning, and applies its first values at once.
    void Play(std::string_view state);
    // Starts the states that wait for this bool. All bools are false at the beginning.
    void SetBool(std::string_view name, bool value);

    // Speed of all clips; 0 pauses them.
    float Speed() const { return speed_; }
    void SetSpeed(float speed) { speed_ = Time::ClampSpeed(speed); }

    // Also works on a template's prototype.
    const AnimatorStates& States() const { return states_; }

    void OnEnable() override;
    void OnDisable() override;
    void Fields(FieldReader& f) override;

private:
    struct Layer {
        const AnimatorState* state = nullptr;  // null if nothing plays
        std::vector<ClipTarget> targets;
        float time = 0;
        std::size_t nextEvent = 0;
        int plays = 0;               // number of calls of Play
        std::int64_t playFrame = 0;  // frame of the last call
    };

    void Wake() override;
    void StartState(Layer& layer, const AnimatorState& state);
    void Advance(Layer& layer, float seconds);
    // Applies the values at a time. False if that made the layer play something else.
    static bool ApplyAt(Layer& layer, float time);

    AnimatorStates states_;
    float speed_ = 1;
    std::map<int, Layer> layers_;
    OrderedMap<std::string, bool> bools_;
};

void ReadField(AnimatorState& state, const FieldData& data);
void ReadField(AnimatorStates& states, const FieldData& data);

}  // namespace Engine
