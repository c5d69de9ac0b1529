/*
 * Translates action names from data rows into UnitActionType values, using the lower-case enum
 * names with a few exceptions, built once on the first call.
 */
#include "combat/units/UnitActionType.h"

#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

std::optional<UnitActionType> UnitActionTypeUtils::GetTypeForString(std::string_view text) {
    static const auto types = [] {
        auto names = StringToEnumMapUtils::MembersInLowerCase<UnitActionType>();
        // Markers are no actions that a row may name, and two members go by other spellings, added
        // below.
        for (const char* name : {"none", "all", "death_first", "death_last", "clap_hands", "end"}) names.Remove(name);
        names.Add("death", UnitActionType::DEATH_FIRST);
        names.Add("claphands", UnitActionType::CLAP_HANDS);
        return names;
    }();
    const UnitActionType* type = types.Find(text);
    return type ? std::optional(*type) : std::nullopt;
}

}  // namespace Qarn
