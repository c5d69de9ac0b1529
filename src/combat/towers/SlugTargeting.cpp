#include "combat/towers/SlugTargeting.h"

#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

SlugTargeting SlugTargetingUtils::GetSlugTargetingForString(std::optional<std::string_view> text) {
    static const auto stringToEnumMap = StringToEnumMapUtils::MembersInLowerCase<SlugTargeting>();
    return StringToEnumMapUtils::GetValueForString(text, stringToEnumMap);
}

}  // namespace Qarn
