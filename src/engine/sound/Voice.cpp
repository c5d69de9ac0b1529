#include "engine/sound/Voice.h"

#include <AL/al.h>

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

namespace Engine {

namespace {

constexpr float ShortestFade = 0.01f;  // what ends at once ends with a crack
constexpr float LowestPitch = 0.05f;   // with none at all, a sound would never end
constexpr float LoudestVolume = 4;
constexpr float WidestAngle = 60;  // from the middle, where only one speaker is heard

}  // namespace

void Fader::GoTo(float volume, float seconds) {
    end_ = std::max(0.0f, volume);
    if (seconds <= 0) now_ = end_;
    speed_ = seconds > 0 ? (end_ - now_) / seconds : 0;
}

void Fader::Advance(float seconds) {
    const float next = now_ + speed_ * seconds;
    now_ = speed_ > 0 ? std::min(next, end_) : std::max(next, end_);
}

Voice::~Voice() { alDeleteSources(1, &source_); }

bool Voice::HasEnded() const {
    if (!sound_) return stopping_;
    ALint state = AL_STOPPED;
    alGetSourcei(source_, AL_SOURCE_STATE, &state);
    return state == AL_STOPPED || (stopping_ && volume_.Now() == 0);
}

void Voice::Begin(std::shared_ptr<const Sound> sound) {
    if (stopping_) return;
    sound_ = std::move(sound);
    volume_.GoTo(options_.volume, options_.fadeIn);
    const float angle = glm::radians(WidestAngle * std::clamp(options_.pan, -1.0f, 1.0f));
    alGenSources(1, &source_);
    alSourcei(source_, AL_BUFFER, static_cast<ALint>(sound_->buffer_));
    alSourcei(source_, AL_LOOPING, options_.loop);
    alSourcef(source_, AL_PITCH, std::max(LowestPitch, options_.pitch));
    alSource3f(source_, AL_POSITION, std::sin(angle), 0, -std::cos(angle));
    alSourcef(source_, AL_MAX_GAIN, LoudestVolume);
    ApplyVolume();
    alSourcePlay(source_);
}

void Voice::Stop(float fade) {
    stopping_ = true;
    volume_.GoTo(0, std::max(ShortestFade, fade));
}

void Voice::SetVolume(float volume, float fade) {
    options_.volume = volume;
    if (sound_) volume_.GoTo(volume, fade);
}

void Voice::Advance(float seconds) {
    if (!sound_) return;
    volume_.Advance(seconds);
    ApplyVolume();
}

void Voice::ApplyVolume() const { alSourcef(source_, AL_GAIN, volume_.Now() * group_.Now()); }

}  // namespace Engine
