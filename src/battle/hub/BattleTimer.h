#pragma once

namespace Qarn {

// The clock of a battle. Waves and spawns come by it.
class BattleTimer {
public:
    void UpdateTick(float dt) {
        if (!stalled_) battleTime_ += dt;
    }
    void RecordBattleStartTime() { battleStartTime_ = battleTime_; }
    // Stops the clock, so that no wave comes or can be called. Units and towers go on.
    void SetStalled(bool stalled) { stalled_ = stalled; }
    bool Stalled() const { return stalled_; }
    void ResetBattle() { *this = {}; }

    float BattleTime() const { return battleTime_; }  // seconds that the fight has lasted
    // Since the first wave was called.
    float BattleTimeFromStart() const { return battleTime_ - battleStartTime_; }

private:
    float battleTime_ = 0, battleStartTime_ = 0;
    bool stalled_ = false;
};

}  // namespace Qarn
