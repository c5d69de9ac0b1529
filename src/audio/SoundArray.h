#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

// Alternative sounds for the same event, from a row such as "svec 2 0.1 snd/blow1.ogg snd/blow2.ogg", where 0.1 is the
// random variation of the pitch.
class SoundArray {
public:
    static constexpr int PARAM_2_INDEX = 2, SUBARRAY_START_INDEX = 3;

    explicit SoundArray(RowParams row);

    float PitchDelta() const { return pitchDelta_; }
    const std::vector<std::string>& Sounds() const { return sounds_; }
    // Returns no value if there are no sounds.
    std::optional<std::string> GetRandomSoundFileName() const;

private:
    float pitchDelta_;
    std::vector<std::string> sounds_;
};

}  // namespace Qarn
