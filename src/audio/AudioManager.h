#pragma once

#include <array>
#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "audio/SFXUtils.h"
#include "engine/base/OrderedMap.h"
#include "engine/sound/Audio.h"

namespace Engine {
class Control;
}

namespace Qarn {

// Plays the game's sounds and music. The player can switch both off; the choice is stored in the settings.
class AudioManager {
public:
    static constexpr float MUSIC_FADEOUT_TIME = 0.5f;
    static constexpr std::string_view IS_MUSIC_PLAYING = "play_music";
    static constexpr std::string_view IS_SFX_PLAYING = "play_sfx";

    AudioManager() = default;
    AudioManager(const AudioManager&) = delete;
    ~AudioManager();

    // Loads the player's settings and the list of sounds, and enables the sounds of buttons.
    void InitSounds();

    // Switching music on doesn't start any; call FadePlayMusic.
    void ToggleMusic(bool on);
    void ToggleSfx(bool on);
    bool GetIsMusicEnabled() const { return isMusicEnabled_; }
    bool GetIsSfxEnabled() const { return isSfxEnabled_; }

    // Does nothing if the piece is already playing.
    void FadePlayMusic(std::string_view name);
    void FadeStopMusic();

    // Pitch and volume are factors. If a sound has variants, such as "club", "club.2" and "club.3", each time another
    // one is played. Only a few instances of the same sound play at the same time.
    void PlaySfx(std::string_view name, float pitch = 1, float volume = 1);
    void PlaySfx(SFX effect, float pitch = 1, float volume = 1);
    // Sets the sound that the button plays when it is tapped.
    void PlaySfx(Engine::Control& button, SFX effect, float pitch = 1, float volume = 1);

    // Pitch and volume are random factors between 1 - spread and 1 + spread.
    void PlaySfxRandomFrequency(std::string_view name, float pitchSpread = 0, float volumeSpread = 0);
    void PlaySfxRandomFrequency(SFX effect, float pitchSpread = 0, float volumeSpread = 0);

private:
    void Play(std::string_view name, const Engine::PlayOptions& options);

    // A sound with its files, which are variants of it, and its voices.
    struct Item {
        std::vector<std::string> files;
        std::size_t lastFile = 0;
        std::array<Engine::PlayingSound, 3> voices;
        std::size_t oldest = 0;
        double startTime = -1;
    };

    bool isMusicEnabled_ = true, isSfxEnabled_ = true;
    std::string currentMusic_;  // empty if none is playing
    Engine::OrderedMap<std::string, Item> items_;
    Engine::OrderedSet<std::string> missingSfx_;  // names that have been logged as missing
};

}  // namespace Qarn
