#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "engine/sound/Audio.h"
#include "engine/sound/Sound.h"

namespace Engine {

// A volume that may take its time to change.
class Fader {
public:
    explicit Fader(float volume) : now_(volume), end_(volume) {}

    float Now() const { return now_; }
    void GoTo(float volume, float seconds);
    void Advance(float seconds);

private:
    float now_, end_;
    float speed_ = 0;  // in a second
};

// What Playing stands for: a sound with a way to the speakers. Until it has the sound it waits.
class Voice final : public WeakTarget {
public:
    Voice(const PlayOptions& options, const Fader& group) : options_(options), group_(group) {}
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;
    ~Voice();

    int Importance() const { return options_.importance; }
    // Whether it is at its end, or silent for good.
    bool HasEnded() const;
    bool IsStopping() const { return stopping_; }

    void Begin(std::shared_ptr<const Sound> sound);
    void Stop(float fade);
    void SetVolume(float volume, float fade);
    void Advance(float seconds);

private:
    void ApplyVolume() const;

    PlayOptions options_;
    const Fader& group_;
    Fader volume_{0};
    std::shared_ptr<const Sound> sound_;
    unsigned source_ = 0;  // in the sound device
    bool stopping_ = false;
};

}  // namespace Engine
