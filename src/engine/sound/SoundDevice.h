#pragma once

#include <memory>
#include <span>

#include "engine/AppState.h"

namespace Engine {

// What all sounds are heard through. Where nobody is to hear them they are mixed all the same, as the frames go on, and
// so they last as long and end as they would.
class SoundDevice : public AppState<SoundDevice> {
public:
    static constexpr int Rate = 44100;  // samples in a second

    explicit SoundDevice(bool audible);
    ~SoundDevice();

    // The first sound that is loaded opens the device.
    void Open();
    static bool IsOpen() { return Exists() && Instance().device_; }

    // Nothing is heard, and every sound stays where it is.
    void SetPaused(bool paused);
    // What would have been heard meanwhile: left and right in turn. Nothing if it was heard.
    std::span<const float> Mix(float seconds);

private:
    struct Device;
    std::unique_ptr<Device> device_;
    bool audible_;
    bool paused_ = false;
};

}  // namespace Engine
