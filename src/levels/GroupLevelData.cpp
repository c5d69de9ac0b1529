/*
 * Reads a group of units and fits it to the unit that summons it or to a harder level. Parse has
 * to come first, since the other two methods change what it has read.
 */
#include "levels/GroupLevelData.h"

#include <algorithm>

#include "combat/units/UnitType.h"
#include "engine/base/Numbers.h"
#include "framework/Logging.h"
#include "levels/ReadSeconds.h"

namespace Qarn {

void GroupLevelData::Parse(RowParams row) {
    RowReader words(row);
    ReadValue(words, allegiance);
    pathKey = words.Text();
    if (pathKey == "(null)") pathKey.clear();
    bestiaryUnitTypeKey = words.Text();
    if (!UnitType::HasBestiaryUnitType(bestiaryUnitTypeKey)) {
        Brimwick::Logging::LogErrorFormat("A group names the unknown unit type {0}", bestiaryUnitTypeKey);
    }
    number = words.Int();
    if (number > MAX_NUMBER) {
        Brimwick::Logging::LogErrorFormat("A group can't have {0} units", number);
        number = 0;
    }
    const std::int32_t formation = words.Int();
    // The formation packs four values into bits: 8211, which is 0x2013, gives 3 files, 1 step, a
    // width of 32 and no irregularity. The minimum of 1 file keeps the division for `delay` from
    // being by zero.
    formationFiles = std::max(formation & 0xF, 1);
    formationSteps = std::max(formation >> 4 & 0xF, 1);
    formationWidth = static_cast<float>(formation >> 8 & 0x7FF);
    formationIrregular = formation >> 19 & 1;
    time = ReadSeconds(words);
    delay = ReadSeconds(words, number / formationFiles);
    delayRandom = ReadSeconds(words);
    offset = words.Float();
    offsetRandom = words.Float();
    tag = words.Int();
    flags = words.Int();
}

void GroupLevelData::ModifyFromUnit(bool isUnitFlipped, std::int32_t unitTag, float unitOffset) {
    if (HasFlag(GroupFlag::GROUP_BIT_INHERIT_FLIP)) {
        constexpr auto Flip = static_cast<std::int32_t>(GroupFlag::GROUP_BIT_FLIP);
        flags = isUnitFlipped ? flags | Flip : flags & ~Flip;
    }
    if (HasFlag(GroupFlag::GROUP_BIT_INHERIT_TAG)) tag = unitTag;
    if (HasFlag(GroupFlag::GROUP_BIT_INHERIT_OFFSET)) {
        offset = unitOffset;
        offsetRandom = 0;
    }
}

void GroupLevelData::ApplyFactor(float factor) {
    // Adding 0.5 rounds halves up: 5 units by 1.5 make 7.5, then 8.
    number = std::min(Engine::ToInt(static_cast<float>(number) * factor + 0.5f), MAX_NUMBER);
    if (delay > 0) {
        // Twice the rows at half the delay take as long as before. The factor must not be 0.
        delay *= 1 / factor;
        delayRandom *= 1 / factor;
    } else {  // all units enter side by side
        formationFiles = std::max(number, 1);
        formationWidth = 32;
    }
}

}  // namespace Qarn
