#pragma once

#include <memory>
#include <vector>

#include "battle/states/BattleRecord.h"
#include "battle/states/BattleStateManager.h"
#include "framework/events/Slot.h"
#include "shell/GameState.h"

namespace Qarn {

class BattleDeckController;
class BattleResultOverlay;
struct Hint;

// A battle of the player. Other screens can be opened over it; it waits for the player meanwhile.
class BattleGameState final : public GameState {
public:
    BattleGameState() : GameState(GameStateId::Battle) {}

    void ObtainData(const std::shared_ptr<IGameStateData>& data) override;
    Engine::Promise<> LoadAssetsAsync() override;
    void Enter() override;
    void Exit() override;

    void Restart();
    // Returns to the screen from which the player came.
    void Leave();

protected:
    void ProcessUnloadedStateScene(Engine::Scene& scene) override;

private:
    void Begin();
    void SetCrashReportValues(bool isHere) const;
    void ShowDeck();
    void ShowResult();
    bool CheckBegin();

    std::shared_ptr<BattleGameStateData> data_;
    // These exist as long as the scene.
    std::unique_ptr<BattleStateManager> states_;
    std::unique_ptr<BattleRecord> record_;
    Engine::Ref<BattleDeckController> deck_;
    Engine::Ref<BattleResultOverlay> result_;
    Brimwick::Events::Slot evtSlot_;
    bool wasRunning_ = false;              // before another screen was opened
    std::vector<const Hint*> toldAdvice_;  // after the defeats since the game was started
};

}  // namespace Qarn
