#pragma once

#include <functional>
#include <span>
#include <string>

#include "engine/async/Promise.h"
#include "engine/base/Ref.h"

namespace Engine {

class Voice;

// Sounds that share a volume.
enum class SoundGroup { Effects, Music };

// How to play a sound.
struct PlayOptions {
    float volume = 1;  // 1 is the volume of the file
    float pitch = 1;   // 2 is an octave higher and twice as fast
    float pan = 0;     // from -1 (left) to 1 (right); only for mono sounds
    bool loop = false;
    float fadeIn = 0;  // in seconds
    SoundGroup group = SoundGroup::Effects;
    int priority = 0;  // if too many sounds play, the oldest with the lowest priority is stopped
};

// Controls a sound that is playing. Copies control the same one. After its end, all calls do nothing.
class PlayingSound {
public:
    PlayingSound() = default;
    explicit PlayingSound(Voice& voice);

    bool IsPlaying() const;
    void Stop(float fade = 0) const;  // fades are in seconds
    void SetVolume(float volume, float fade = 0) const;

private:
    Ref<Voice> voice_;
};

// Plays sounds and music. It ignores the game's time scale, so sounds keep their length and pitch.
class Audio {
public:
    // Starts immediately if the sound is loaded, otherwise as soon as it is.
    static PlayingSound Play(std::string sound, const PlayOptions& options = {});

    // Replaces the current music with a cross-fade, once the new one is loaded. It loops if its file says so. The
    // promise resolves when the music starts, or when another call has replaced it before.
    static Promise<> PlayMusic(std::string sound, float fade);
    static void StopMusic(float fade);

    static void SetVolume(SoundGroup group, float volume, float fade = 0);

    // Sets a function that gets the mixed samples if there is no sound device: left and right alternately,
    // SoundDevice::Rate of each per second.
    static void SetListener(std::function<void(std::span<const float>)> listener);

    struct State;
};

}  // namespace Engine
