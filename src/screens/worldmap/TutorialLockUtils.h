#pragma once

namespace Qarn {

// New players have nothing but the map of the first campaign, until they have won there a few times.
class TutorialLockUtils {
public:
    static bool IsDashboardLocked();
    // Shows them that map. Before they see it for the first time, the opening scene plays.
    static void ForceOpenWorldMap();
};

}  // namespace Qarn
