/*
 * Reads the alternative sounds of a data row and picks one of them at random.
 */
#include "audio/SoundArray.h"

#include "audio/SFXUtils.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/base/Chance.h"

namespace Qarn {

SoundArray::SoundArray(RowParams row) : pitchDelta_(GetFloatParam(row, PARAM_2_INDEX)) {
    // The sounds are the cells from index 3 on; a shorter row leaves the list empty.
    for (int i = SUBARRAY_START_INDEX; i < row.Count(); ++i) {
        sounds_.push_back(SFXUtils::RemovePrefixAndExtension(row[i]));
    }
}

std::optional<std::string> SoundArray::GetRandomSoundFileName() const {
    if (sounds_.empty()) return std::nullopt;
    return sounds_[static_cast<std::size_t>(Engine::Chance::Range(0, static_cast<int>(sounds_.size())))];
}

}  // namespace Qarn
