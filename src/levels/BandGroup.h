#pragma once

#include <cstdint>

namespace Qarn {

struct UnitType;

// Units of one kind within a band, which is what waves are put together from as a battle goes on. Times are seconds.
struct BandGroup {
    bool isPack = false;  // doesn't delay the groups after it
    const UnitType* unit = nullptr;
    std::int32_t number = 0, numberRandom = 0;
    float preDelay = 0, preDelayRandom = 0;  // before the first unit
    float delay = 0, delayRandom = 0;        // between them
    float offset = 0, offsetRandom = 0;      // sideways from the middle of the path
};

}  // namespace Qarn
