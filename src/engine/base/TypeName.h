#pragma once

#include <string>
#include <typeinfo>

namespace Engine {

// The class's name as it is written in code, for messages: "Qarn::CardView".
std::string TypeName(const std::type_info& type);

}  // namespace Engine
