#pragma once

#include <cstdint>

#include "data/rowformat/RowReader.h"

namespace Qarn {

// Reads a time of a level, which passes `times` times. If this takes minutes, it can only be a mistake, with which the
// battle would hardly end: the time is logged and shortened.
float ReadSeconds(RowReader& row, std::int32_t times = 1);

}  // namespace Qarn
