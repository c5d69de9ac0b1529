#pragma once

#include <cstdint>
#include <vector>

#include "battle/hud/field/DefendAreaIndicatorsController.h"
#include "battle/hud/field/FootmarksController.h"
#include "battle/hud/field/WaveIndicatorsController.h"
#include "framework/events/Slot.h"

namespace Qarn {

struct BattleWaveData;

// Shows the player what the next wave will do: where it enters the field, which way it takes, and what has to be
// defended. When the wave starts, and during a scene, only the shields of the defended points stay.
class FieldIndicators final : public Engine::WeakTarget {
public:
    explicit FieldIndicators(FightController& fight);

    // Where the next wave enters the field. Empty once it has started.
    const std::vector<Engine::Vec2>& WavePoints() const { return wavePoints_; }
    // Where the shields stand that show what the player has to defend.
    const std::vector<Engine::Vec2>& DefendedPoints() const { return defendedPoints_; }
    // The same as nodes of the walk graph, in the order in which the level names them.
    const std::vector<std::int32_t>& DefendedNodes() const { return defendedNodes_; }

    void SetHidden(bool hidden);
    void ResetBattle();

private:
    void HandleWavePrepared();
    void HandleWaveStarted();
    void ShowNextWave();
    void HideNextWave();
    void ShowWaveIndicators(const BattleWaveData& wave);
    void ShowDefendIndicators();
    void ShowDefendIndicatorsFor(const std::vector<std::int32_t>& nodes);

    FightController& fight_;
    WaveIndicatorsController waveIndicators_;
    FootmarksController footmarks_;
    DefendAreaIndicatorsController defendAreaIndicators_;
    std::vector<Engine::Vec2> wavePoints_, defendedPoints_;
    std::vector<std::int32_t> defendedNodes_;
    bool isWavePrepared_ = false, isHidden_ = false;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
