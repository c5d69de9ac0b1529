#pragma once

#include <vector>

#include "battle/hub/IPausable.h"
#include "battle/hud/field/DefendAreaIndicatorsController.h"
#include "battle/hud/field/FootmarksController.h"
#include "battle/hud/field/WaveIndicatorsController.h"
#include "framework/events/Slot.h"

namespace Qarn {

struct BattleWaveData;

// Shows the player what the next wave will do: where it enters the field, which way it takes, and what has to be
// defended. When the wave starts, only the shields of the defended points stay.
class FieldIndicators final : public Engine::WeakTarget, public IPausable {
public:
    explicit FieldIndicators(FightController& fight);

    void Pause() override { defendAreaIndicators_.Pause(); }
    void Unpause() override { defendAreaIndicators_.Unpause(); }
    void ResetBattle();

private:
    void PrepareWave();
    void HandleWaveStarted();
    void ShowWaveIndicators(const BattleWaveData& wave);
    void ShowDefendIndicators();
    // Returns the points of these nodes of the walk graph. Unknown nodes are left out.
    std::vector<Engine::Vec2> PointsOf(const std::vector<std::int32_t>& nodes) const;

    FightController& fight_;
    WaveIndicatorsController waveIndicators_;
    FootmarksController footmarks_;
    DefendAreaIndicatorsController defendAreaIndicators_;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
