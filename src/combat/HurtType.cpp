/*
 * Turns a word of a row into a kind of wound, with UNDEFINED as the fallback for the lookup.
 */
#include "combat/HurtType.h"

#include "data/rowformat/RowReader.h"
#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

HurtType HurtTypeUtils::GetHurtTypeForString(std::optional<std::string_view> text) {
    return StringToEnumMapUtils::GetMemberForString(text, HurtType::UNDEFINED);
}

void ReadValue(RowReader& row, HurtType& hurt) { hurt = HurtTypeUtils::GetHurtTypeForString(row.Word()); }

}  // namespace Qarn
