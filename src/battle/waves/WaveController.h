#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/base/Event.h"
#include "levels/BattleWaveData.h"

namespace Qarn {

class FightController;

// Lets the waves of a level come one after the other, and decides when the battle is won.
class WaveController {
public:
    static constexpr float DEFAULT_DELAY_VICTORY_LENGTH = 2;

    // The player gets mana because a wave was called early.
    Engine::Event<std::int32_t> BonusManaEarned;

    explicit WaveController(FightController& fight) : fight_(fight) {}

    // The waves have to exist until the next Init. An endless battle has none: its waves are made up as they come.
    void Init(const std::vector<BattleWaveData>& waves);
    void UpdateTick(float dt);
    // Lets the next wave come at once. The first call starts the battle.
    void CallWaveButtonClicked();
    // The same for the automaton, which also acts in the step in which a pause begins.
    void CallWave();

    std::int32_t CurrentWaveIndex() const { return currentWaveIndex_; }
    // The wave that comes next, until all its units have entered and the one after it is known. Only in a battle that
    // has waves.
    const BattleWaveData& CurrentWave() const;
    // Whether waves come until the player has no lives left.
    bool IsEndless() const;
    // How many there are; 0 in an endless battle.
    std::int32_t WaveCount() const;
    bool IsLastWave() const;
    bool CurrentWaveStarted() const { return currentWaveStarted_; }
    // Whether a wave can be called now.
    bool CanCallWave() const;
    // Whether some are still to enter.
    bool HasMoreEnemies() const;
    float WaveTime() const { return currentWaveStartTime_; }
    float AccumulatedCallEarlyTime() const { return accumulatedCallEarlyTime_; }
    // The victory waits for the end of the last death, which takes this long.
    void SetVictoryDelay(float seconds) { victoryDelayTime_ = std::max(victoryDelayTime_, seconds); }

private:
    void PrepareWave(std::int32_t index);
    void PrepareNextWave();
    void SpawnUnits();
    bool IsFieldClear() const;
    bool TestWinConditions() const;

    FightController& fight_;
    const std::vector<BattleWaveData>* waves_ = nullptr;
    BattleWaveData endlessWave_;
    const BattleWaveData* currentWaveData_ = nullptr;  // null once all units of the wave have entered
    std::size_t spawnUnitIndex_ = 0;
    std::int32_t currentWaveIndex_ = 0;
    bool currentWaveStarted_ = false;
    float currentWaveStartTime_ = 0;
    float victoryDelayTime_ = DEFAULT_DELAY_VICTORY_LENGTH;
    float accumulatedCallEarlyTime_ = 0;
};

}  // namespace Qarn
