/*
 * Plays sound effects by name and one piece of music at a time, as far as the player's settings
 * allow. InitSounds has to run first: it groups the files of the sound folder into items, without
 * which Play finds nothing, and connects the taps of controls to Play. Play then limits repeats,
 * picks a variant and reuses the item's voices in turn.
 */
#include "audio/AudioManager.h"

#include <filesystem>

#include "engine/Time.h"
#include "engine/base/Chance.h"
#include "engine/files/Assets.h"
#include "engine/files/Settings.h"
#include "engine/ui/controls/Control.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;
using namespace Engine;

namespace {

const std::string SoundFolder = "sounds/", MusicFolder = "music/";

// The same sound doesn't start again within this time, in seconds. A hundred arrows at the same time would be louder
// than everything else.
constexpr double MinRepeatInterval = 0.06;
// Time in which the oldest voice of a sound fades out when a new one starts, in seconds.
constexpr float VoiceFadeOutTime = 0.05f;

// Sounds of the UI and of game events are never stopped in favour of ordinary battle sounds.
constexpr int HighPriority = 1;

// A setting that has never been stored counts as on.
bool IsOn(std::string_view key) { return Settings::GetInt(key, 1) == 1; }

float RandomFactor(float spread) { return Chance::Range(1 - spread, 1 + spread); }

}  // namespace

// The callback set by InitSounds captures this, so it must not outlive the manager.
AudioManager::~AudioManager() { Control::PlaySound = nullptr; }

void AudioManager::InitSounds() {
    isMusicEnabled_ = IsOn(IS_MUSIC_PLAYING);
    isSfxEnabled_ = IsOn(IS_SFX_PLAYING);
    items_.Clear();
    for (const std::filesystem::path path : Assets::Paths(SoundFolder)) {
        const std::string file = path.stem().string();
        // The name ends at the first dot: "club.2.ogg" has the stem "club.2" and becomes a variant
        // of "club". Without a dot, find gives npos and substr keeps the whole stem.
        items_.GetOrAdd(file.substr(0, file.find('.'))).files.push_back(file);
    }
    Control::PlaySound = [this](const TapSound& sound) {
        Play(sound.name, {.volume = sound.volume, .pitch = sound.pitch, .priority = HighPriority});
    };
}

void AudioManager::ToggleMusic(bool on) {
    isMusicEnabled_ = on;
    if (!on) FadeStopMusic();
    Settings::SetInt(IS_MUSIC_PLAYING, on);
}

void AudioManager::ToggleSfx(bool on) {
    isSfxEnabled_ = on;
    Settings::SetInt(IS_SFX_PLAYING, on);
}

void AudioManager::FadePlayMusic(std::string_view name) {
    if (!isMusicEnabled_ || name == currentMusic_) return;
    currentMusic_ = name;
    Audio::PlayMusic(MusicFolder + currentMusic_, MUSIC_FADEOUT_TIME);
}

void AudioManager::FadeStopMusic() {
    // Forgetting the name lets FadePlayMusic start the same piece again.
    currentMusic_.clear();
    Audio::StopMusic(MUSIC_FADEOUT_TIME);
}

void AudioManager::PlaySfx(std::string_view name, float pitch, float volume) {
    Play(name, {.volume = volume, .pitch = pitch});
}

void AudioManager::PlaySfx(SFX effect, float pitch, float volume) {
    Play(SFXUtils::GetSfxFileName(effect), {.volume = volume, .pitch = pitch, .priority = HighPriority});
}

void AudioManager::PlaySfx(Control& button, SFX effect, float pitch, float volume) {
    button.SetSound({std::string(SFXUtils::GetSfxFileName(effect)), pitch, volume});
}

void AudioManager::PlaySfxRandomFrequency(std::string_view name, float pitchSpread, float volumeSpread) {
    PlaySfx(name, RandomFactor(pitchSpread), RandomFactor(volumeSpread));
}

void AudioManager::PlaySfxRandomFrequency(SFX effect, float pitchSpread, float volumeSpread) {
    PlaySfx(effect, RandomFactor(pitchSpread), RandomFactor(volumeSpread));
}

void AudioManager::Play(std::string_view name, const PlayOptions& options) {
    if (!isSfxEnabled_ || name.empty()) return;
    Item* item = items_.Find(name);
    if (!item) {
        if (missingSfx_.Add(name)) Logging::LogFormat("Could not find Audio Item from file name: {0}", name);
        return;
    }
    // startTime begins at -1, so even a sound played at time 0 passes this check the first time.
    if (Time::RealNow() < item->startTime + MinRepeatInterval) return;
    item->startTime = Time::RealNow();
    if (const auto others = static_cast<int>(item->files.size()) - 1; others > 0) {
        // The added 1 keeps the last variant from repeating. With 3 files and lastFile 1, Range
        // gives 0 or 1, and the result is 2 or 0.
        item->lastFile = (item->lastFile + Chance::Range(0, others) + 1) % item->files.size();
    }
    // The voices form a ring: after three starts, the fourth takes the slot of the first and fades
    // it out.
    PlayingSound& voice = item->voices[item->oldest];
    voice.Stop(VoiceFadeOutTime);
    voice = Audio::Play(SoundFolder + item->files[item->lastFile], options);
    item->oldest = (item->oldest + 1) % item->voices.size();
}

}  // namespace Qarn
