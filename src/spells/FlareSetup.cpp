/*
 * Reads the set-up of a flare from a row of a data file, in a long or a short form that the number
 * of values tells apart.
 */
#include "spells/FlareSetup.h"

#include "data/rowformat/RowReader.h"

namespace Qarn {

FlareSetup FlareSetup::ParseFrom(RowParams row) {
    RowReader words(row);
    if (words.Left() >= 6) return ParseAllParams(words);
    // Two to five values count as the short form; with fewer, the flare stays disabled.
    if (words.Left() < 2) return {};
    FlareSetup flare{.enabled = true};
    flare.intensity = words.Float();
    flare.radius = words.Float();
    return flare;
}

FlareSetup FlareSetup::ParseAllParams(RowReader& row) {
    FlareSetup flare{.enabled = true};
    // This order is that of the values in the row.
    for (float* value : {&flare.timeDelay, &flare.timeAttack, &flare.timeConstant, &flare.timeDecay, &flare.intensity,
                         &flare.radius}) {
        *value = row.Float();
    }
    return flare;
}

void ReadValue(RowReader& row, FlareSetup& flare) { flare = FlareSetup::ParseFrom(row.Row()); }

}  // namespace Qarn
