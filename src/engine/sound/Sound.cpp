/*
 * Turns the bytes of a sound file into an OpenAL buffer with 16-bit samples. LoadAsset opens the
 * device, then reads and decodes on a worker. There the constructor of Sound lets a SoundReader
 * decode everything through libsndfile, which fetches the bytes by callbacks, and hands the
 * samples to OpenAL. The reader lives only that long, while the buffer lives as long as the Sound.
 */
#include "engine/sound/Sound.h"

#include <AL/al.h>
#include <sndfile.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <span>
#include <stdexcept>
#include <vector>

#include "engine/async/Workers.h"
#include "engine/files/Assets.h"
#include "engine/sound/SoundDevice.h"

namespace Engine {

namespace {

// Decodes a sound file in memory.
class SoundReader {
public:
    // Doesn't copy the bytes, so they must outlive the reader.
    explicit SoundReader(std::string_view bytes) : bytes_(bytes) {
        SF_VIRTUAL_IO calls{
            [](void* self) { return static_cast<SoundReader*>(self)->Length(); },
            [](sf_count_t offset, int from, void* self) { return static_cast<SoundReader*>(self)->Seek(offset, from); },
            [](void* target, sf_count_t count, void* self) {
                return static_cast<SoundReader*>(self)->Read(target, count);
            },
            nullptr, [](void* self) { return static_cast<SoundReader*>(self)->position_; }};
        file_ = sf_open_virtual(&calls, SFM_READ, &info_, this);
        // The destructor doesn't run after this exception, so sf_close gets only files that were
        // opened.
        if (!file_) throw std::runtime_error(sf_strerror(nullptr));
    }
    // libsndfile keeps the address of the reader for its callbacks, so it must not be copied or
    // moved.
    SoundReader(const SoundReader&) = delete;
    ~SoundReader() { sf_close(file_); }

    int Channels() const { return info_.channels; }
    int Rate() const { return info_.samplerate; }
    bool HasComment(std::string_view comment) const {
        const char* text = sf_get_string(file_, SF_STR_COMMENT);
        return text && text == comment;
    }

    // Clamps the samples, because decoded values may exceed the range and would be audible as clicks.
    std::vector<std::int16_t> Samples() {
        std::vector<std::int16_t> samples;
        samples.reserve(static_cast<std::size_t>(info_.frames * info_.channels));
        std::array<float, 4096> block;
        // Counts single values, not frames, and is 0 at the end. libsndfile wants a multiple of
        // the channels, which 4096 is for mono and stereo.
        while (const auto count = sf_read_float(file_, block.data(), block.size())) {
            for (const float sample : std::span(block).first(static_cast<std::size_t>(count))) {
                // For example, 0.5 becomes 16384, and 1.2 becomes 32767 instead of overflowing.
                samples.push_back(static_cast<std::int16_t>(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767)));
            }
        }
        return samples;
    }

private:
    sf_count_t Length() const { return static_cast<sf_count_t>(bytes_.size()); }
    sf_count_t Seek(sf_count_t offset, int from) {
        const sf_count_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? position_ : Length();
        // Stays within the file: with 1000 bytes, -100 from the end gives 900, and 50 beyond the
        // end gives 1000.
        return position_ = std::clamp<sf_count_t>(start + offset, 0, Length());
    }
    sf_count_t Read(void* target, sf_count_t count) {
        // At the end this leaves 0, which tells libsndfile that no more follows.
        count = std::min(count, Length() - position_);
        std::memcpy(target, bytes_.data() + position_, static_cast<std::size_t>(count));
        position_ += count;
        return count;
    }

    std::string_view bytes_;
    sf_count_t position_ = 0;
    SF_INFO info_{};
    SNDFILE* file_ = nullptr;
};

}  // namespace

Sound::Sound(std::string_view file) {
    SoundReader reader(file);
    if (reader.Channels() > 2) throw std::runtime_error("a sound has more than two channels");
    loops_ = reader.HasComment("loop");
    const auto samples = reader.Samples();
    alGenBuffers(1, &buffer_);
    // OpenAL copies the samples, so the vector can go afterwards.
    alBufferData(buffer_, reader.Channels() == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                 static_cast<ALsizei>(samples.size() * sizeof(samples[0])), reader.Rate());
}

Sound::~Sound() {
    // Without an open device there is no context in which the buffer could be deleted.
    if (SoundDevice::IsOpen()) alDeleteBuffers(1, &buffer_);
}

// OpenAL accepts data from any thread, so that loading long music doesn't delay a frame.
Promise<std::shared_ptr<const Sound>> Sound::LoadAsset(std::string key) {
    // Must come before the worker starts, because creating a buffer needs a current context.
    SoundDevice::Instance().Open();
    return Workers::Run([key = std::move(key)] {
        const auto file = Assets::Read(Files.PathOf(key));
        if (!file) Assets::ThrowMissing(Files, key);
        try {
            return std::make_shared<const Sound>(*file);
        } catch (const std::exception& error) {
            // Adds the key, as the decoder knows only bytes. The error for a missing file is
            // thrown outside this block and stays as it is.
            throw std::runtime_error("can't read the sound '" + key + "': " + error.what());
        }
    });
}

}  // namespace Engine
