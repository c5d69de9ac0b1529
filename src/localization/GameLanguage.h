#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The languages that the player can choose.
ENGINE_ENUM(GameLanguage, std::int32_t, English, ChineseSimp, ChineseTrad, French, German, Indonesian, Italian,
            Japanese, Korean, Malay, Russian, Spanish, PortugueseBrazil, Vietnamese, Thai, Arabic, Turkish);

}  // namespace Qarn
