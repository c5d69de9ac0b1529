#pragma once

namespace Qarn {

class BattleLocation;

// What a tap on the map's board opens: it explains what the player gets next. Game modes may have a popup of their own.
void OpenMilestoneRewardPopup(const BattleLocation& location);

}  // namespace Qarn
