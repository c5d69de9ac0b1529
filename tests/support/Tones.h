#pragma once

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <complex>
#include <numbers>
#include <span>
#include <string>
#include <vector>

#include "engine/sound/Audio.h"
#include "engine/sound/SoundDevice.h"
#include "support/TemporaryFolder.h"

namespace Engine {

// Writes a sound file with a sine tone of `pitch` hertz and amplitude 0.5.
inline void WriteTone(const TemporaryFolder& content, const std::string& name, int pitch, double seconds,
                      const char* comment = "") {
    constexpr int Rate = SoundDevice::Rate;
    SF_INFO info{};
    info.samplerate = Rate;
    info.channels = 1;
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    content.Write(name + ".ogg", "");
    SNDFILE* file = sf_open((content.Path() + "/" + name + ".ogg").c_str(), SFM_WRITE, &info);
    sf_set_string(file, SF_STR_COMMENT, comment);
    std::vector<double> wave(static_cast<std::size_t>(seconds * Rate));
    for (std::size_t i = 0; i < wave.size(); ++i) {
        wave[i] = std::sin(2 * std::numbers::pi * pitch * static_cast<double>(i) / Rate) / 2;
    }
    sf_write_double(file, wave.data(), static_cast<sf_count_t>(wave.size()));
    sf_close(file);
}

// Records the app's sound output and measures how loud single tones are in it.
class SoundRecorder {
public:
    SoundRecorder() {
        Audio::SetListener(
            [this](std::span<const float> mix) { samples_.insert(samples_.end(), mix.begin(), mix.end()); });
    }
    SoundRecorder(const SoundRecorder&) = delete;

    void Clear() { samples_.clear(); }
    // Returns the amplitude of a tone in the left (0) or right (1) channel.
    float Level(int side, int pitch) const {
        std::complex<double> sum = 0;
        for (std::size_t i = 0; i < samples_.size() / 2; ++i) {
            sum += std::polar<double>(samples_[2 * i + static_cast<std::size_t>(side)],
                                      2 * std::numbers::pi * pitch * static_cast<double>(i) / SoundDevice::Rate);
        }
        return static_cast<float>(4 * std::abs(sum) / static_cast<double>(std::max<std::size_t>(1, samples_.size())));
    }
    // Returns the volume of a tone, where 1 is that of the sound file.
    float Volume(int pitch) const { return Level(0, pitch) / 0.298f; }
    float Peak() const { return *std::max_element(samples_.begin(), samples_.end()); }

private:
    std::vector<float> samples_;
};

}  // namespace Engine
