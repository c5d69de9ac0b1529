#pragma once

#include <string>
#include <string_view>

#include "engine/animation/ScmlProject.h"

// The binary form of an SCML project, which the art tool writes. It is read many times faster than XML, and is a tenth
// of its size.
namespace Engine {

bool IsBinaryScml(std::string_view file);
// Throws if the file has another version or is damaged. The project's indices aren't checked.
ScmlProject ReadBinaryScml(std::string_view file);
std::string ToBinaryScml(ScmlProject project);

}  // namespace Engine
