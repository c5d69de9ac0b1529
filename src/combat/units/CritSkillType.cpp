/*
 * Maps the skill names in data rows to CritSkillType through a table built on the first call, with
 * UNDEFINED as the result for names outside it.
 */
#include "combat/units/CritSkillType.h"

#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

CritSkillType CritSkillTypeUtils::GetSkillTypeForString(std::string_view text) {
    static const Engine::OrderedMap<std::string, CritSkillType> stringToEnumMap{
        {"undefined", CritSkillType::UNDEFINED},
        {"lightning", CritSkillType::ARTEMIS_LIGHTNING},
        {"rainbow_beam", CritSkillType::RAINBOW_BEAM}};
    return StringToEnumMapUtils::GetValueForString(text, stringToEnumMap, CritSkillType::UNDEFINED);
}

}  // namespace Qarn
