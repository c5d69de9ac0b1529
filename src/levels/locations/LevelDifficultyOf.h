#pragma once

#include "map/CampaignDifficulty.h"
#include "map/LevelDifficulty.h"

namespace Qarn {

// Maps of all game modes name their difficulty as campaigns do.
constexpr LevelDifficulty LevelDifficultyOf(CampaignDifficulty difficulty) {
    switch (difficulty) {
        case CampaignDifficulty::HARD:
            return LevelDifficulty::Hard;
        case CampaignDifficulty::VORREL:
            return LevelDifficulty::Vorrel;
        case CampaignDifficulty::NIGHTMARE:
            return LevelDifficulty::Nightmare;
        default:
            return LevelDifficulty::Normal;
    }
}

}  // namespace Qarn
