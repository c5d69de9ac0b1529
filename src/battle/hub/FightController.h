#pragma once

#include "engine/scene/Component.h"

namespace Qarn {

class HintBarController;
class IFightHintBarController;

// The hub of one battle.
class FightController final : public Engine::Component {
public:
    // None outside of a battle.
    static FightController* Instance() { return instance_.Get(); }

    IFightHintBarController* HintBarController() const;

    bool BattlePaused() const { return battlePaused_; }
    // The battle stands still, and what opens in front of it moves at its usual speed.
    void PauseBattle();
    void UnpauseBattle();

    void OnCreate() override { instance_ = this; }
    void Fields(Engine::FieldReader& f) override;

private:
    static void SetTimescale(float timescale);

    static inline Engine::Ref<FightController> instance_;

    Engine::Ref<Qarn::HintBarController> hintBarController_;
    float fightTimescale_ = 1;  // while it isn't paused
    bool battlePaused_ = false;
};

}  // namespace Qarn
