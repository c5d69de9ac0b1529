#pragma once

#include <cstdint>
#include <vector>

#include "battle/effects/Rain.h"
#include "engine/base/Ref.h"
#include "engine/scene/SceneObject.h"

namespace Qarn {

class FightController;

// The weather of a battle: that of the level, and what spells add to it.
class RainController {
public:
    explicit RainController(FightController& fight) : fight_(fight) {}

    // Starts the weather of the level, unless its row has no drops.
    void Init();
    // The level's weather goes over to so many drops. Without a "rain" row it has none.
    void RainRamp(std::int32_t drops, float seconds);
    // From 0 for complete darkness to 1 for day.
    void SetAmbientLight(float light);

    // Returns a new layer of weather, for the caller to InitDrops.
    Rain& SpawnRain();
    static void DespawnRain(Rain& rain) { Engine::Destroy(rain.Object()); }

    void ResetBattle();

private:
    void ShowLevelRain(std::int32_t drops);

    FightController& fight_;
    Engine::Ref<Rain> levelRain_;
    std::vector<Engine::Ref<Rain>> rains_;  // all of them
};

}  // namespace Qarn
