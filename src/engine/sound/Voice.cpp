/*
 * Plays one sound through an OpenAL source and fades its volume linearly. Start creates the source
 * once the sound is there; until then SetVolume and Stop only leave their wishes for it. After
 * that, each Advance moves the fade on and sends the product of the voice's and the group's volume
 * to OpenAL.
 */
#include "engine/sound/Voice.h"

#include <AL/al.h>

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

namespace Engine {

namespace {

constexpr float MinFade = 0.01f;   // in seconds; stopping abruptly is audible as a click
constexpr float MinPitch = 0.05f;  // with 0, a sound would never end
constexpr float MaxVolume = 4;
constexpr float MaxPanAngle = 60;  // in degrees from the centre; at this angle only one speaker is heard

}  // namespace

void Fader::FadeTo(float volume, float seconds) {
    target_ = std::max(0.0f, volume);
    if (seconds <= 0) volume_ = target_;
    speed_ = seconds > 0 ? (target_ - volume_) / seconds : 0;
}

void Fader::Advance(float seconds) {
    const float next = volume_ + speed_ * seconds;
    // Stopping at the target gives exactly that value, which HasEnded needs for its comparison
    // with 0. From 1 to 0 in 2 seconds, the speed is -0.5, and a step of 3 seconds ends at 0
    // instead of -0.5.
    volume_ = speed_ > 0 ? std::min(next, target_) : std::max(next, target_);
}

Voice::~Voice() { alDeleteSources(1, &source_); }

bool Voice::HasEnded() const {
    // Without a sound there is no source to ask. A voice that is stopped this early has ended at
    // once, and Start then does nothing.
    if (!sound_) return stopping_;
    ALint state = AL_STOPPED;
    alGetSourcei(source_, AL_SOURCE_STATE, &state);
    return state == AL_STOPPED || (stopping_ && volume_.Volume() == 0);
}

void Voice::Start(std::shared_ptr<const Sound> sound) {
    if (stopping_) return;
    sound_ = std::move(sound);
    volume_.FadeTo(options_.volume, options_.fadeIn);
    const float angle = glm::radians(MaxPanAngle * std::clamp(options_.pan, -1.0f, 1.0f));
    alGenSources(1, &source_);
    alSourcei(source_, AL_BUFFER, static_cast<ALint>(sound_->buffer_));
    alSourcei(source_, AL_LOOPING, options_.loop);
    alSourcef(source_, AL_PITCH, std::max(MinPitch, options_.pitch));
    // The source moves on a circle of radius 1, so panning doesn't change its distance from the
    // origin. A pan of 1 gives 60 degrees, or about (0.87, 0, -0.5).
    alSource3f(source_, AL_POSITION, std::sin(angle), 0, -std::cos(angle));
    alSourcef(source_, AL_MAX_GAIN, MaxVolume);
    // Has to come before playing: with a fade-in the volume is still 0 here, and the sound would
    // otherwise begin at full gain.
    ApplyVolume();
    alSourcePlay(source_);
}

void Voice::Stop(float fade) {
    stopping_ = true;
    volume_.FadeTo(0, std::max(MinFade, fade));
}

void Voice::SetVolume(float volume, float fade) {
    options_.volume = volume;
    if (sound_) volume_.FadeTo(volume, fade);
}

void Voice::Advance(float seconds) {
    if (!sound_) return;
    volume_.Advance(seconds);
    ApplyVolume();
}

void Voice::ApplyVolume() const { alSourcef(source_, AL_GAIN, volume_.Volume() * group_.Volume()); }

}  // namespace Engine
