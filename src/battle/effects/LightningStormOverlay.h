#pragma once

#include "battle/effects/Rain.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn {

class FightController;

// Component of an image that darkens the screen during a storm, in which it rains.
class LightningStormOverlay final : public Engine::Component {
public:
    // Begins a storm, or lets the one that is under way last as long.
    void Show(FightController& fight, float duration);

private:
    void TryEndEffect(FightController& fight);

    double endTime_ = 0;  // in game time, because the battle's own clock can stop
    Engine::Ref<Rain> rain_;
    Engine::Tween sequence_;
};

}  // namespace Qarn
