#include "levels/TriggerLevelData.h"

#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

namespace {

Engine::OrderedSet<std::int32_t> ReadTags(RowReader& row) {
    Engine::OrderedSet<std::int32_t> tags;
    while (row.HasMoreItems()) tags.Add(row.Int());
    return tags;
}

}  // namespace

bool TriggerLevelData::Parse(RowReader& row) {
    static const auto types = StringToEnumMapUtils::MembersInLowerCase<TriggerType>();
    constexpr auto Unknown = static_cast<TriggerType>(StringToEnumMapUtils::DEFAULT_NOT_FOUND_VALUE);
    type = StringToEnumMapUtils::GetValueForString(row.Word(), types);
    tag = row.Int();
    actionTag = row.Int();
    masks = row.Int();
    unitTags = ReadTags(row);
    markerTags = ReadTags(row);
    return type != Unknown;
}

}  // namespace Qarn
