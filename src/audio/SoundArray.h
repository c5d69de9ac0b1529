#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

// Sounds that may stand for each other, so that no two blows are alike: "svec 2 0.1 snd/blow1.ogg snd/blow2.ogg", where
// 0.1 is how far their pitch may stray.
class SoundArray {
public:
    static constexpr int PARAM_2_INDEX = 2, SUBARRAY_START_INDEX = 3;

    explicit SoundArray(RowParams row);

    float PitchDelta() const { return pitchDelta_; }
    const std::vector<std::string>& Sounds() const { return sounds_; }
    // None if there aren't any.
    std::optional<std::string> GetRandomSoundFileName() const;

private:
    float pitchDelta_;
    std::vector<std::string> sounds_;
};

}  // namespace Qarn
