#include "engine/sound/Audio.h"

#include <algorithm>
#include <limits>
#include <utility>
#include <vector>

#include "engine/Time.h"
#include "engine/files/Assets.h"
#include "engine/sound/SoundDevice.h"
#include "engine/sound/Voice.h"

namespace Engine {

namespace {

constexpr std::size_t MaxVoices = 32;

Promise<> BeginWhenLoaded(Ref<Voice> voice, std::string name) {
    try {
        auto sound = co_await Assets::Load<Sound>(std::move(name));
        if (voice) voice->Begin(std::move(sound));
    } catch (...) {
        if (voice) voice->Stop(0);
        throw;
    }
}

}  // namespace

struct Audio::State {
    // None if all that play are more important.
    Voice* AddVoice(const PlayOptions& options);

    Fader effects{1}, music{1};
    std::vector<std::unique_ptr<Voice>> voices;  // the oldest first
    Playing playingMusic;
    int musicChanges = 0;
    std::function<void(std::span<const float>)> listener;
};

std::unique_ptr<Audio::State> Audio::state_;

Voice* Audio::State::AddVoice(const PlayOptions& options) {
    if (voices.size() == MaxVoices) {
        const auto least = std::min_element(voices.begin(), voices.end(), [](const auto& a, const auto& b) {
            return a->Importance() < b->Importance();
        });
        if ((*least)->Importance() > options.importance) return nullptr;
        voices.erase(least);
    }
    const Fader& group = options.group == SoundGroup::Music ? music : effects;
    return voices.emplace_back(std::make_unique<Voice>(options, group)).get();
}

Playing Audio::Play(std::string sound, const PlayOptions& options) {
    Voice* voice = state_->AddVoice(options);
    if (!voice) return {};
    BeginWhenLoaded(voice, std::move(sound));
    return Playing(*voice);
}

// Music is too large to be kept in case that somebody plays it again.
Promise<> Audio::PlayMusic(std::string name, float fade) {
    const int change = ++state_->musicChanges;
    auto sound = co_await Sound::LoadAsset(std::move(name));
    if (change != state_->musicChanges) co_return;
    state_->playingMusic.Stop(fade);
    Voice* voice = state_->AddVoice({.loop = sound->Loops(),
                                     .fadeIn = fade,
                                     .group = SoundGroup::Music,
                                     .importance = std::numeric_limits<int>::max()});
    voice->Begin(std::move(sound));
    state_->playingMusic = Playing(*voice);
}

void Audio::StopMusic(float fade) {
    ++state_->musicChanges;
    state_->playingMusic.Stop(fade);
}

void Audio::SetVolume(SoundGroup group, float volume, float fade) {
    (group == SoundGroup::Music ? state_->music : state_->effects).GoTo(volume, fade);
}

void Audio::SetListener(std::function<void(std::span<const float>)> listener) {
    state_->listener = std::move(listener);
}

void Audio::Start(bool audible) {
    SoundDevice::Start(audible);
    state_ = std::make_unique<State>();
}

void Audio::Stop() {
    state_.reset();
    SoundDevice::Stop();
}

// What was silenced in the last frame goes in this one, so that the device has had the time to let it fade.
void Audio::Update() {
    State& state = *state_;
    std::erase_if(state.voices, [](const auto& voice) { return voice->HasEnded(); });
    state.effects.Advance(Time::RealDelta());
    state.music.Advance(Time::RealDelta());
    if (state.voices.empty()) return;
    for (const auto& voice : state.voices) voice->Advance(Time::RealDelta());
    const auto mix = SoundDevice::Mix(Time::RealDelta());
    if (state.listener) state.listener(mix);
}

void Audio::SetPaused(bool paused) { SoundDevice::SetPaused(paused); }

Playing::Playing(Voice& voice) : voice_(&voice) {}

bool Playing::IsPlaying() const { return voice_ && !voice_->IsStopping() && !voice_->HasEnded(); }

void Playing::Stop(float fade) const {
    if (IsPlaying()) voice_->Stop(fade);
}

void Playing::SetVolume(float volume, float fade) const {
    if (IsPlaying()) voice_->SetVolume(volume, fade);
}

}  // namespace Engine
