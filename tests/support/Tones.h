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

// Sounds for tests are pure tones: of so many waves in a second, and half as loud as a sample can be.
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

// Hears what the app plays, and tells the tones apart.
class Ear {
public:
    Ear() {
        Audio::SetListener([this](std::span<const float> mix) { heard_.insert(heard_.end(), mix.begin(), mix.end()); });
    }
    Ear(const Ear&) = delete;

    void Forget() { heard_.clear(); }
    // How loud a tone was on one side, where 1 is as loud as a sample can be.
    float Level(int side, int pitch) const {
        std::complex<double> sum = 0;
        for (std::size_t i = 0; i < heard_.size() / 2; ++i) {
            sum += std::polar<double>(heard_[2 * i + static_cast<std::size_t>(side)],
                                      2 * std::numbers::pi * pitch * static_cast<double>(i) / SoundDevice::Rate);
        }
        return static_cast<float>(4 * std::abs(sum) / static_cast<double>(std::max<std::size_t>(1, heard_.size())));
    }
    // The same, where 1 is the sound as it was made.
    float Volume(int pitch) const { return Level(0, pitch) / 0.298f; }
    float Peak() const { return *std::max_element(heard_.begin(), heard_.end()); }

private:
    std::vector<float> heard_;
};

}  // namespace Engine
