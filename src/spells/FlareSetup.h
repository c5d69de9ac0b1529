#pragma once

#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

// A light that is visible at night, such as that of a shot, a blow or a burning unit. Its intensity rises, stays and
// fades. Times are in seconds.
struct FlareSetup {
    bool enabled = false;
    float timeDelay = 0, timeAttack = 0, timeConstant = 0, timeDecay = 0;
    float intensity = 0, radius = 0;

    // Reads a row such as "flare_hit 0 0.1 0.2 0.3 1 80", or "flare_hit 1 80" with only intensity and radius.
    static FlareSetup ParseFrom(RowParams row);
    static FlareSetup ParseAllParams(RowReader& row);

    FlareSetup TimeScale(float factor) const {
        FlareSetup scaled = *this;
        for (float* time : {&scaled.timeDelay, &scaled.timeAttack, &scaled.timeConstant, &scaled.timeDecay}) {
            *time *= factor;
        }
        return scaled;
    }

    friend bool operator==(const FlareSetup&, const FlareSetup&) = default;
};

void ReadValue(RowReader& row, FlareSetup& flare);

}  // namespace Qarn
