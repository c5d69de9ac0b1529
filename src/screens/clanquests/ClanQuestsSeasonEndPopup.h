#pragma once

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Tells that a new season has begun, and how much gold the player's clan credits become.
class ClanQuestsSeasonEndPopup final : public CustomClosablePopup {
public:
    void Init();
};

// Asks whether the player wants to go on to the new season, and does so. `onClosed` is called with the answer.
ClanQuestsSeasonEndPopup& AskForNewSeason(Engine::Delegate<void(bool)> onClosed = {});

}  // namespace Qarn
