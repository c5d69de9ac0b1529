#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// Easing of the movements in a level's script.
ENGINE_ENUM(ActionEase, std::int32_t, NONE, IN, OUT, IN_OUT, SINE_IN, SINE_OUT, SINE_IN_OUT, ELASTIC_IN, ELASTIC_OUT,
            ELASTIC_IN_OUT, BOUNCE_IN, BOUNCE_OUT, BOUNCE_IN_OUT, EXPONENTIAL_IN, EXPONENTIAL_OUT, EXPONENTIAL_IN_OUT,
            BACK_IN, BACK_OUT, BACK_IN_OUT)

}  // namespace Qarn
