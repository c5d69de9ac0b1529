#pragma once

#include <array>
#include <cstddef>
#include <string>
#include <string_view>

#include "audio/SFXUtils.h"
#include "engine/base/OrderedMap.h"
#include "engine/sound/Audio.h"

namespace Engine {
class Control;
}

namespace Qarn {

// Plays every sound and all music of the game, and so keeps to the player's two switches, which stay in the settings.
class AudioManager {
public:
    static constexpr float MUSIC_FADEOUT_TIME = 0.5f;
    static constexpr std::string_view IS_MUSIC_PLAYING = "play_music";
    static constexpr std::string_view IS_SFX_PLAYING = "play_sfx";

    AudioManager() = default;
    AudioManager(const AudioManager&) = delete;
    ~AudioManager();

    // Reads the switches, finds out which sounds there are and lets buttons sound.
    void InitSounds();

    // Music that was switched on begins with the next FadePlayMusic.
    void ToggleMusic(bool on);
    void ToggleSfx(bool on);
    bool GetIsMusicEnabled() const { return isMusicEnabled_; }
    bool GetIsSfxEnabled() const { return isSfxEnabled_; }

    // The piece that plays already goes on.
    void FadePlayMusic(std::string_view name);
    void FadeStopMusic();

    // Pitch and volume are factors. When many want the same sound at the same time, only a few of them are heard.
    void PlaySfx(std::string_view name, float pitch = 1, float volume = 1);
    void PlaySfx(SFX effect, float pitch = 1, float volume = 1);
    // On each tap from now on, in place of the sound that the button had.
    void PlaySfx(Engine::Control& button, SFX effect, float pitch = 1, float volume = 1);

    // The factors stray by so much around 1.
    void PlaySfxRandomFrequency(std::string_view name, float pitchSpread = 0, float volumeSpread = 0);
    void PlaySfxRandomFrequency(SFX effect, float pitchSpread = 0, float volumeSpread = 0);

private:
    void Play(std::string_view name, const Engine::PlayOptions& options);

    // A sound of the content folder, and how it plays now.
    struct Item {
        std::array<Engine::Playing, 3> voices;
        std::size_t oldest = 0;
        double begunAt = -1;
    };

    bool isMusicEnabled_ = true, isSfxEnabled_ = true;
    std::string currentMusic_;  // empty if there is none
    Engine::OrderedMap<std::string, Item> items_;
    Engine::OrderedSet<std::string> missingSfx_;  // that the log has named
};

}  // namespace Qarn
