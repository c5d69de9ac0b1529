#include "data/json/StringEnumMapper.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

#include "shell/Logging.h"

namespace Qarn {

std::string StringEnumMapper::NameOf(const std::type_info& type) {
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      std::free);
    return name ? name.get() : type.name();
}

void StringEnumMapper::ReportUnknown(const std::type_info& type, std::string_view text) {
    Logging::AssertFormat(false, "Could not obtain {0} Enum for provided EnumString {1}", NameOf(type), text);
}

}  // namespace Qarn
