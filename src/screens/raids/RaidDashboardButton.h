#pragma once

#include "engine/scene/Component.h"

namespace Qarn {

namespace GameConfigs {
struct LibRaid;
}

// The lobby's button that leads to the raids. It shows the time until the raid that runs now ends, or in grey until the
// next one begins.
class RaidDashboardButton final : public Engine::Component {
public:
    // To be called when the lobby is shown.
    void Redraw();

    void OnCreate() override;

private:
    // Returns null while the server's time is unknown.
    static const GameConfigs::LibRaid* NextRaid();
};

}  // namespace Qarn
