/*
 * Converts a word of a data row to a targeting rule; `ReadValue` lets keyword tables fill a field
 * of this type directly.
 */
#include "combat/towers/SlugTargeting.h"

#include "data/rowformat/RowReader.h"
#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

SlugTargeting SlugTargetingUtils::GetSlugTargetingForString(std::optional<std::string_view> text) {
    return StringToEnumMapUtils::GetMemberForString<SlugTargeting>(text);
}

void ReadValue(RowReader& row, SlugTargeting& targeting) {
    targeting = SlugTargetingUtils::GetSlugTargetingForString(row.Word());
}

}  // namespace Qarn
