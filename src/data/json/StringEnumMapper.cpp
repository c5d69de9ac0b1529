#include "data/json/StringEnumMapper.h"

#include "shell/Logging.h"

namespace Qarn {

void StringEnumMapper::ReportUnknown(const std::type_info& type, std::string_view text) {
    Logging::AssertFormat(false, "Could not obtain {0} Enum for provided EnumString {1}", Engine::TypeName(type), text);
}

}  // namespace Qarn
