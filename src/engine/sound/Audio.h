#pragma once

#include <functional>
#include <span>
#include <string>

#include "engine/async/Promise.h"
#include "engine/base/Ref.h"

namespace Engine {

class Voice;

enum class SoundGroup { Effects, Music };

struct PlayOptions {
    float volume = 1;  // as the sound was made
    float pitch = 1;   // 2 is an octave higher, and takes half the time
    float pan = 0;     // from -1, left, to 1, right; a stereo sound stays as it is
    bool loop = false;
    float fadeIn = 0;
    SoundGroup group = SoundGroup::Effects;
    int importance = 0;  // when too many play, the oldest of the least important ends
};

// A sound that plays. Copies stand for the same one; when it has ended, every call on it does nothing.
class Playing {
public:
    Playing() = default;
    explicit Playing(Voice& voice);

    bool IsPlaying() const;
    void Stop(float fade = 0) const;
    void SetVolume(float volume, float fade = 0) const;

private:
    Ref<Voice> voice_;
};

// Plays the sounds of the content folder. All times are real: whatever the time scale of the game, a sound keeps its
// length and its pitch.
class Audio {
public:
    // Begins at once if the sound is loaded, else as soon as it has been read.
    static Playing Play(std::string sound, const PlayOptions& options = {});

    // Takes the place of the music before, which goes on until this one has been read; then they cross-fade. It plays
    // again and again if it was made for that. Resolves when it begins, or when something else was wanted meanwhile.
    static Promise<> PlayMusic(std::string sound, float fade);
    static void StopMusic(float fade);

    static void SetVolume(SoundGroup group, float volume, float fade = 0);

    // Hands over what would be heard if there was a sound device: left and right in turn, each SoundDevice::Rate times
    // in a second.
    static void SetListener(std::function<void(std::span<const float>)> listener);

    struct State;
};

}  // namespace Engine
