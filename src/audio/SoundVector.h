#pragma once

#include "audio/SoundArray.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// The sounds of a unit, a tower, a projectile or of the effects, by the numbers under which its other rows name them.
class SoundVector {
public:
    static constexpr int PARAM_1_INDEX = 1;

    // A row with a number that is there already takes the place of the earlier one.
    void Insert(RowParams row);
    // One of them by chance; nothing for a number that isn't there.
    void Play(int id) const;

private:
    Engine::OrderedMap<int, SoundArray> soundDict_;
};

}  // namespace Qarn
