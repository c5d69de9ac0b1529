#pragma once

namespace Qarn {

class ClanAnalyticsUtil {
public:
    // Reports after how many days and hours of play somebody has found a first clan.
    static void HandleFirstClanJoined();
};

}  // namespace Qarn
