#pragma once

#include <memory>
#include <span>

#include "engine/AppState.h"

namespace Engine {

// The output of all sounds. If the app isn't audible, sounds are mixed in step with the frames, so that they take the
// same time as with a real device.
class SoundDevice : public AppState<SoundDevice> {
public:
    static constexpr int Rate = 44100;  // samples per second

    explicit SoundDevice(bool audible);
    ~SoundDevice();

    // Opens the device. Called when the first sound is loaded.
    void Open();
    static bool IsOpen() { return Exists() && Instance().device_; }

    // Pauses all sounds.
    void SetPaused(bool paused);
    // Mixes the sounds of so many seconds: left and right alternately. Empty if there is a real device.
    std::span<const float> Mix(float seconds);

private:
    struct Device;
    std::unique_ptr<Device> device_;
    bool audible_;
    bool paused_ = false;
};

}  // namespace Engine
