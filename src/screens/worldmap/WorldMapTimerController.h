#pragma once

#include "engine/scene/Component.h"

namespace Qarn {

class BattleLocation;

// The time that is left on the map of an event. When it is over, the player is told, and leaves the map.
class WorldMapTimerController final : public Engine::Component {
public:
    // Does nothing on a map that stays.
    void StartTimer(const BattleLocation& location);
    void StopTimer();

private:
    void Redraw();

    const BattleLocation* location_ = nullptr;
};

}  // namespace Qarn
