#pragma once

#include <memory>
#include <span>

namespace Engine {

// What all sounds are heard through. Where nobody is to hear them they are mixed all the same, as the frames go on, and
// so they last as long and end as they would.
class SoundDevice {
public:
    static constexpr int Rate = 44100;  // samples in a second

    // The device itself opens with the first sound that is loaded.
    static void Start(bool audible);
    static void Stop();
    static void Open();
    static bool IsOpen() { return state_ != nullptr; }

    // Nothing is heard, and every sound stays where it is.
    static void SetPaused(bool paused);
    // What would have been heard meanwhile: left and right in turn. Nothing if it was heard.
    static std::span<const float> Mix(float seconds);

private:
    struct State;
    static std::unique_ptr<State> state_;
    static inline bool audible_ = false;
    static inline bool paused_ = false;
};

}  // namespace Engine
