#pragma once

#include "audio/SoundArray.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// The sounds of a unit, a tower, a projectile or the effects, by the numbers that other rows of the same file use.
class SoundVector {
public:
    static constexpr int PARAM_1_INDEX = 1;

    // Adds the sounds of a row. They replace earlier ones with the same number.
    void Insert(RowParams row);
    // Plays a random sound of this number. Does nothing if there is none.
    void Play(int id) const;

private:
    Engine::OrderedMap<int, SoundArray> soundDict_;
};

}  // namespace Qarn
