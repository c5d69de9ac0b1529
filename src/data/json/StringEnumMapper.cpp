/*
 * Logs the error for a text that names no member of an enumeration, outside the header's
 * templates.
 */
#include "data/json/StringEnumMapper.h"

#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

void StringEnumMapper::ReportUnknown(const std::type_info& type, std::string_view text) {
    Logging::AssertFormat(false, "Could not obtain {0} Enum for provided EnumString {1}", Engine::TypeName(type), text);
}

}  // namespace Qarn
