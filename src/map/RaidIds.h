/*
 * Defines the enums that tell raids apart, where RaidDifficulty and RaidGradeKey have the same
 * value names but are separate types that can't be mixed up.
 */
#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

ENGINE_ENUM(RaidTier, std::int32_t, Generic, Specific)
ENGINE_ENUM(RaidDifficulty, std::int32_t, Easy, Medium, Hard)
ENGINE_ENUM(RaidGradeKey, std::int32_t, Easy, Medium, Hard)
ENGINE_ENUM(RaidLevelsId, std::int32_t, IronLevelsEasy, IronLevels, OrcLevelsEasy, OrcLevels)
ENGINE_ENUM(RaidWorldsId, std::int32_t, IronWorlds, OrcWorlds)

}  // namespace Qarn
