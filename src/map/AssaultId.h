#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

ENGINE_ENUM(AssaultId, std::int32_t, Pibbin)
ENGINE_ENUM(AssaultGradeId, std::int32_t, Easy, Hard, Vorrel)

}  // namespace Qarn
