#include "engine/sound/Audio.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/Time.h"
#include "engine/files/Assets.h"
#include "engine/sound/AudioState.h"
#include "engine/sound/SoundDevice.h"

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
    Voice* voice = State::Instance().AddVoice(options);
    if (!voice) return {};
    BeginWhenLoaded(voice, std::move(sound));
    return Playing(*voice);
}

// Music is too large to be kept in case that somebody plays it again.
Promise<> Audio::PlayMusic(std::string name, float fade) {
    State& state = State::Instance();
    const int change = ++state.musicChanges;
    auto sound = co_await Sound::LoadAsset(std::move(name));
    if (change != state.musicChanges) co_return;
    state.playingMusic.Stop(fade);
    Voice* voice = state.AddVoice({.loop = sound->Loops(),
                                   .fadeIn = fade,
                                   .group = SoundGroup::Music,
                                   .importance = std::numeric_limits<int>::max()});
    voice->Begin(std::move(sound));
    state.playingMusic = Playing(*voice);
}

void Audio::StopMusic(float fade) {
    ++State::Instance().musicChanges;
    State::Instance().playingMusic.Stop(fade);
}

void Audio::SetVolume(SoundGroup group, float volume, float fade) {
    State& state = State::Instance();
    (group == SoundGroup::Music ? state.music : state.effects).GoTo(volume, fade);
}

void Audio::SetListener(std::function<void(std::span<const float>)> listener) {
    State::Instance().listener = std::move(listener);
}

// What was silenced in the last frame goes in this one, so that the device has had the time to let it fade.
void Audio::State::Update() {
    std::erase_if(voices, [](const auto& voice) { return voice->HasEnded(); });
    effects.Advance(Time::RealDelta());
    music.Advance(Time::RealDelta());
    if (voices.empty()) return;
    for (const auto& voice : voices) voice->Advance(Time::RealDelta());
    const auto mix = SoundDevice::Instance().Mix(Time::RealDelta());
    if (listener) listener(mix);
}

Playing::Playing(Voice& voice) : voice_(&voice) {}

bool Playing::IsPlaying() const { return voice_ && !voice_->IsStopping() && !voice_->HasEnded(); }

void Playing::Stop(float fade) const {
    if (IsPlaying()) voice_->Stop(fade);
}

void Playing::SetVolume(float volume, float fade) const {
    if (IsPlaying()) voice_->SetVolume(volume, fade);
}

}  // namespace Engine
