/*
 * Looks up a word in a map that is built at the first call, and leaves unknown words to the
 * caller.
 */
#include "combat/ImmunityType.h"

#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

std::optional<ImmunityType> ImmunityTypeUtils::TryGetImmunityTypeForString(std::string_view text) {
    static const auto keys = StringToEnumMapUtils::MembersInLowerCase<ImmunityType>();
    const ImmunityType* found = keys.Find(text);
    return found ? std::optional(*found) : std::nullopt;
}

}  // namespace Qarn
