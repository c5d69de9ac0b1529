/*
 * Opens the OpenAL output: a real device if the app is audible and has one, otherwise a loopback
 * device, which produces samples only on request. A real device plays by itself, so Mix does
 * nothing for it. For the loopback device, Mix renders as many samples as the time passed
 * requires. A pause is remembered even before Open, which then applies it.
 */
#define AL_ALEXT_PROTOTYPES
#include "engine/sound/SoundDevice.h"

#include <AL/alc.h>
#include <AL/alext.h>

#include <stdexcept>
#include <vector>

#include "engine/base/Numbers.h"
#include "engine/files/Log.h"

namespace Engine {

namespace {

struct Close {
    void operator()(ALCdevice* device) const { alcCloseDevice(device); }
    void operator()(ALCcontext* context) const {
        // A context must not be current when it is destroyed.
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(context);
    }
};

// The limiter reduces the volume when many sounds play at once. HRTF is off, because it would change the sound on
// headphones.
std::unique_ptr<ALCcontext, Close> CreateContext(ALCdevice& device) {
    constexpr ALCint attributes[][2] = {{ALC_FREQUENCY, SoundDevice::Rate},
                                        {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT},
                                        {ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT},
                                        {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE},
                                        {ALC_HRTF_SOFT, ALC_FALSE},
                                        {0, 0}};
    // OpenAL reads the pairs as one flat list up to the final zero. Mix relies on the stereo float
    // format chosen here.
    return std::unique_ptr<ALCcontext, Close>(alcCreateContext(&device, attributes[0]));
}

}  // namespace

struct SoundDevice::Device {
    explicit Device(bool audible) {
        if (audible) device.reset(alcOpenDevice(nullptr));
        isAudible = device != nullptr;
        if (audible && !isAudible) Log::Info("There is no sound device; the game is silent.");
        if (!isAudible) device.reset(alcLoopbackOpenDeviceSOFT(nullptr));
        context = CreateContext(*device);
        if (!alcMakeContextCurrent(context.get())) throw std::runtime_error("can't mix sounds");
    }

    std::unique_ptr<ALCdevice, Close> device;
    // Declared after the device and so destroyed before it, as OpenAL requires.
    std::unique_ptr<ALCcontext, Close> context;
    bool isAudible = false;
    double pendingSamples = 0;  // number of samples to mix; the fraction is kept for the next frame
    std::vector<float> mix;
};

SoundDevice::SoundDevice(bool audible) : audible_(audible) {}

// Defined here because the unique_ptr needs the complete type Device.
SoundDevice::~SoundDevice() = default;

void SoundDevice::Open() {
    if (device_) return;
    device_ = std::make_unique<Device>(audible_);
    SetPaused(paused_);
}

void SoundDevice::SetPaused(bool paused) {
    paused_ = paused;
    if (!device_ || !device_->isAudible) return;
    (paused ? alcDevicePauseSOFT : alcDeviceResumeSOFT)(device_->device.get());
}

std::span<const float> SoundDevice::Mix(float seconds) {
    // Time that passes during a pause isn't added, so nothing has to be caught up later.
    if (!device_ || device_->isAudible || paused_) return {};
    device_->pendingSamples += static_cast<double>(seconds) * Rate;
    const int samples = ToInt(device_->pendingSamples);
    // If 306.25 samples are due, 306 are mixed and 0.25 remains, so the sound doesn't drift from
    // the game's time.
    device_->pendingSamples -= samples;
    device_->mix.resize(2 * static_cast<std::size_t>(samples));
    alcRenderSamplesSOFT(device_->device.get(), device_->mix.data(), samples);
    // The result points into this buffer and is valid until the next call.
    return device_->mix;
}

}  // namespace Engine
