#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The assaults and their difficulties. Assaults are timed events with their own levels.
ENGINE_ENUM(AssaultId, std::int32_t, Pibbin)
ENGINE_ENUM(AssaultGradeId, std::int32_t, Easy, Hard, Vorrel)

}  // namespace Qarn
