/*
 * Reads a trigger from a row in the fixed order of its fields, and reports an unknown type only
 * after it has read them all.
 */
#include "levels/TriggerLevelData.h"

#include "data/rowformat/RowReader.h"
#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

bool TriggerLevelData::Parse(RowReader& row) {
    constexpr auto Unknown = static_cast<TriggerType>(StringToEnumMapUtils::DEFAULT_NOT_FOUND_VALUE);
    type = StringToEnumMapUtils::GetMemberForString<TriggerType>(row.Word());
    tag = row.Int();
    actionTag = row.Int();
    masks = row.Int();
    unitTags = row.Tags();
    markerTags = row.Tags();
    return type != Unknown;
}

}  // namespace Qarn
