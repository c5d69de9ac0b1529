#pragma once

#include "engine/scene/Component.h"

namespace Qarn {

class HintBarController;
class IFightHintBarController;

// Root component of a battle.
class FightController final : public Engine::Component {
public:
    // Returns null if there is no battle.
    static FightController* Instance() { return instance_.Get(); }

    IFightHintBarController* HintBarController() const;

    bool BattlePaused() const { return battlePaused_; }
    // Pauses the battle and resets the time scale, so that popups move at normal speed.
    void PauseBattle();
    void UnpauseBattle();

    void OnCreate() override { instance_ = this; }
    void Fields(Engine::FieldReader& f) override;

private:
    static void SetTimescale(float timescale);

    static inline Engine::Ref<FightController> instance_;

    Engine::Ref<Qarn::HintBarController> hintBarController_;
    float fightTimescale_ = 1;  // time scale of the battle while it isn't paused
    bool battlePaused_ = false;
};

}  // namespace Qarn
