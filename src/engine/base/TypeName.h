#pragma once

#include <string>
#include <typeinfo>

namespace Engine {

// As it is written in code: "Qarn::CardView". For messages.
std::string TypeName(const std::type_info& type);

}  // namespace Engine
