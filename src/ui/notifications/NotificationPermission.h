#pragma once

#include <functional>

namespace Qarn {

// Asks the player whether the game may send notifications, at most every 14 days. Whoever agrees is asked by the
// device, too, and never again after that. Calls the function with the device's answer.
void TryRequestNotificationPermissionWithChest(std::function<void(bool isAllowed)> finished = [](bool) {});

}  // namespace Qarn
