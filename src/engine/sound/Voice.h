#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "engine/sound/Audio.h"
#include "engine/sound/Sound.h"

namespace Engine {

// A volume that can change gradually.
class Fader {
public:
    explicit Fader(float volume) : volume_(volume), target_(volume) {}

    float Volume() const { return volume_; }
    void FadeTo(float volume, float seconds);
    void Advance(float seconds);

private:
    float volume_, target_;
    float speed_ = 0;  // change per second
};

// The OpenAL source behind a PlayingSound. It waits until its sound is loaded.
class Voice final : public WeakTarget {
public:
    Voice(const PlayOptions& options, const Fader& group) : options_(options), group_(group) {}
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;
    ~Voice();

    int Priority() const { return options_.priority; }
    // Whether it has reached its end or was faded out.
    bool HasEnded() const;
    bool IsStopping() const { return stopping_; }

    void Start(std::shared_ptr<const Sound> sound);
    void Stop(float fade);
    void SetVolume(float volume, float fade);
    void Advance(float seconds);

private:
    void ApplyVolume() const;

    PlayOptions options_;
    const Fader& group_;
    Fader volume_{0};
    std::shared_ptr<const Sound> sound_;
    unsigned source_ = 0;  // OpenAL source
    bool stopping_ = false;
};

}  // namespace Engine
