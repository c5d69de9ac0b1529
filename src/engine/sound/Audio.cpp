/*
 * Plays effects and music as voices in one list, which Update advances and clears of ended ones.
 * Play adds the voice first and starts it when its sound is loaded, so the caller can control it
 * at once. PlayMusic loads first and adds the voice afterwards, so the old music goes on
 * meanwhile. Callers hold a PlayingSound, which refers to the voice without owning it.
 */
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

Promise<> StartWhenLoaded(Ref<Voice> voice, std::string name) {
    try {
        auto sound = co_await Assets::Load<Sound>(std::move(name));
        // The voice may have been removed during loading, so it is checked again.
        if (voice) voice->Start(std::move(sound));
    } catch (...) {
        // Otherwise the voice would keep its place while waiting for a sound that never comes.
        if (voice) voice->Stop(0);
        throw;
    }
}

}  // namespace

Voice* Audio::State::AddVoice(const PlayOptions& options) {
    if (voices.size() == MaxVoices) {
        const auto lowest = std::min_element(
            voices.begin(), voices.end(), [](const auto& a, const auto& b) { return a->Priority() < b->Priority(); });
        // An equal priority gives way: if all 32 voices have priority 0, a new sound with 0
        // replaces the first, which is the oldest, and one with -1 isn't played.
        if ((*lowest)->Priority() > options.priority) return nullptr;
        voices.erase(lowest);
    }
    const Fader& group = options.group == SoundGroup::Music ? music : effects;
    return voices.emplace_back(std::make_unique<Voice>(options, group)).get();
}

PlayingSound Audio::Play(std::string sound, const PlayOptions& options) {
    Voice* voice = State::Instance().AddVoice(options);
    if (!voice) return {};
    StartWhenLoaded(voice, std::move(sound));
    return PlayingSound(*voice);
}

// Music isn't kept in Assets, because it needs much memory.
Promise<> Audio::PlayMusic(std::string name, float fade) {
    State& state = State::Instance();
    // If B is requested while A loads, A holds 1 but the counter is 2, so A ends without touching
    // the music, whichever loads first.
    const int change = ++state.musicChanges;
    auto sound = co_await Sound::LoadAsset(std::move(name));
    if (change != state.musicChanges) co_return;
    state.playingMusic.Stop(fade);
    // Never null, because no voice can have a higher priority than the largest int.
    Voice* voice = state.AddVoice({.loop = sound->Loops(),
                                   .fadeIn = fade,
                                   .group = SoundGroup::Music,
                                   .priority = std::numeric_limits<int>::max()});
    voice->Start(std::move(sound));
    state.playingMusic = PlayingSound(*voice);
}

void Audio::StopMusic(float fade) {
    // Makes a PlayMusic that is still loading give up.
    ++State::Instance().musicChanges;
    State::Instance().playingMusic.Stop(fade);
}

void Audio::SetVolume(SoundGroup group, float volume, float fade) {
    State& state = State::Instance();
    (group == SoundGroup::Music ? state.music : state.effects).FadeTo(volume, fade);
}

void Audio::SetListener(std::function<void(std::span<const float>)> listener) {
    State::Instance().listener = std::move(listener);
}

// Removes voices that had ended in the last frame, so that the device has had time to fade them out.
void Audio::State::Update() {
    std::erase_if(voices, [](const auto& voice) { return voice->HasEnded(); });
    effects.Advance(Time::RealDelta());
    music.Advance(Time::RealDelta());
    // Without voices nothing is mixed, and the listener isn't called.
    if (voices.empty()) return;
    for (const auto& voice : voices) voice->Advance(Time::RealDelta());
    const auto mix = SoundDevice::Instance().Mix(Time::RealDelta());
    if (listener) listener(mix);
}

PlayingSound::PlayingSound(Voice& voice) : voice_(&voice) {}

// A voice that fades out no longer counts as playing, so a later Stop or SetVolume can't disturb
// its fade.
bool PlayingSound::IsPlaying() const { return voice_ && !voice_->IsStopping() && !voice_->HasEnded(); }

void PlayingSound::Stop(float fade) const {
    if (IsPlaying()) voice_->Stop(fade);
}

void PlayingSound::SetVolume(float volume, float fade) const {
    if (IsPlaying()) voice_->SetVolume(volume, fade);
}

}  // namespace Engine
