#pragma once

#include "framework/localization/LocTextConfig.h"

namespace Qarn {

struct ClanQuestsSetupQuest;

// The sentence that says what there is to do. Names in it are in the player's language.
Brimwick::LocTextConfig DescribeTask(const ClanQuestsSetupQuest& quest);

}  // namespace Qarn
