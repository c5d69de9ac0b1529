#pragma once

#include "battle/hub/IPausable.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// The delayed calls and animations of a battle that belong to no object of it. They stop while the battle is paused,
// and end with it.
class LevelTweenControl final : public Engine::WeakTarget, public IPausable {
public:
    // The battle becomes the tween's target.
    void Register(Engine::Tween tween) { tween.SetTarget(*this); }

    void Pause() override { Engine::Tween::PauseAll(*this); }
    void Unpause() override { Engine::Tween::PlayAll(*this); }
    void ResetBattle() { Engine::Tween::KillAll(*this); }
};

}  // namespace Qarn
