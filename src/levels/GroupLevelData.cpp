#include "levels/GroupLevelData.h"

#include <algorithm>

#include "engine/base/Numbers.h"

namespace Qarn {

void GroupLevelData::Parse(RowParams row) {
    RowReader words(row);
    ReadValue(words, allegiance);
    pathKey = words.Text();
    if (pathKey == "(null)") pathKey.clear();
    bestiaryUnitTypeKey = words.Text();
    number = words.Int();
    const std::int32_t formation = words.Int();
    formationFiles = std::max(formation & 0xF, 1);
    formationSteps = std::max(formation >> 4 & 0xF, 1);
    formationWidth = static_cast<float>(formation >> 8 & 0x7FF);
    formationIrregular = formation >> 19 & 1;
    for (float* value : {&time, &delay, &delayRandom, &offset, &offsetRandom}) *value = words.Float();
    tag = words.Int();
    flags = words.Int();
}

void GroupLevelData::ApplyFactor(float factor) {
    number = Engine::ToInt(static_cast<float>(number) * factor + 0.5f);
    if (delay > 0) {
        delay *= 1 / factor;
        delayRandom *= 1 / factor;
    } else {  // they come side by side
        formationFiles = number;
        formationWidth = 32;
    }
}

}  // namespace Qarn
