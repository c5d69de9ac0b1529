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

// A clip, and how an animator plays it.
struct AnimatorState {
    void Fields(FieldReader& f);

    float Length() const { return clip->length / speed; }

    std::shared_ptr<const Clip> clip;
    float speed = 1;
    std::string next;     // the state that follows; without one, things stay as they are in the end
    std::string when;     // the bool that starts it by becoming true, or by becoming false if it's written "!open"
    bool starts = false;  // whenever the object becomes active
    int layer = 0;        // it takes the place of what plays in the same layer
};

struct AnimatorStates : OrderedMap<std::string, AnimatorState> {};

// Plays clips on its object and on what is below it. README.md says how to write both.
class Animator final : public Component, private Waiter {
public:
    // From the beginning, whatever plays now. The first pose shows at once; its time begins with the next frame.
    void Play(std::string_view state);
    // All are false in the beginning.
    void SetBool(std::string_view name, bool value);

    // Of the clips; 0 holds them. Their time is that of the game, unless the template says realTime.
    float Speed() const { return speed_; }
    void SetSpeed(float speed) { speed_ = Time::LimitSpeed(speed); }

    // A template's prototype has them, too.
    const AnimatorStates& States() const { return states_; }

    void OnEnable() override;
    void OnDisable() override;
    void Fields(FieldReader& f) override;

private:
    struct Layer {
        const AnimatorState* state = nullptr;  // none when nothing moves any more
        std::vector<ClipTarget> targets;
        float time = 0;
        std::size_t nextEvent = 0;
        int plays = 0;  // counts the calls of Play
        std::int64_t playFrame = 0;
    };

    void Wake() override;
    void Enter(Layer& layer, const AnimatorState& state);
    void Advance(Layer& layer, float seconds);
    // False if the layer plays something else now.
    static bool ShowAt(Layer& layer, float time);

    AnimatorStates states_;
    float speed_ = 1;
    bool realTime_ = false;
    std::map<int, Layer> layers_;
    OrderedMap<std::string, bool> bools_;
};

void ReadField(AnimatorState& state, const FieldData& data);
void ReadField(AnimatorStates& states, const FieldData& data);

}  // namespace Engine
