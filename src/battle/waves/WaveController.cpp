#include "battle/waves/WaveController.h"

#include <cmath>

#include "battle/hub/FightController.h"
#include "battle/hub/SpawnItemsController.h"
#include "battle/scripting/BattleActionsController.h"
#include "battle/units/UnitsController.h"
#include "combat/BattleEvents.h"
#include "engine/base/Numbers.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

void WaveController::Init(const std::vector<BattleWaveData>& waves) {
    waves_ = &waves;
    currentWaveData_ = nullptr;
    currentWaveIndex_ = 0;
    victoryDelayTime_ = DEFAULT_DELAY_VICTORY_LENGTH;
    accumulatedCallEarlyTime_ = 0;
    if (!waves.empty()) PrepareWave(0);
}

void WaveController::PrepareWave(std::int32_t index) {
    currentWaveIndex_ = index;
    currentWaveData_ = &waves_->at(index);
    currentWaveStarted_ = false;
    currentWaveStartTime_ = fight_.BattleTime() + currentWaveData_->timeDelta;
    spawnUnitIndex_ = 0;
    GlobalNotifier::Instance().Trigger(WavePreparedEvent());
    fight_.BattleActionsController().RunCountdownActions(index);
}

void WaveController::UpdateTick(float dt) {
    if (!currentWaveData_) PrepareNextWave();
    if (!currentWaveData_) {
        const bool isLast = static_cast<std::size_t>(currentWaveIndex_) + 1 >= waves_->size();
        if (!isLast) return;
        if (victoryDelayTime_ > 0) victoryDelayTime_ -= dt;
        if (TestWinConditions()) fight_.SetShouldEndBattleFlag();
        return;
    }
    if (!currentWaveStarted_ && fight_.BattleTime() >= currentWaveStartTime_) {
        currentWaveStarted_ = true;
        fight_.HandleWaveStarted(currentWaveIndex_);
    }
    if (currentWaveStarted_) SpawnUnits();
    if (spawnUnitIndex_ >= currentWaveData_->spawns.size()) currentWaveData_ = nullptr;
}

void WaveController::PrepareNextWave() {
    const std::size_t next = static_cast<std::size_t>(currentWaveIndex_) + 1;
    if (next >= waves_->size() || ((*waves_)[next].requireClear && !IsFieldClear())) return;
    PrepareWave(static_cast<std::int32_t>(next));
}

void WaveController::SpawnUnits() {
    const std::vector<SpawnUnitData>& spawns = currentWaveData_->spawns;
    const float waveTime = fight_.BattleTime() - currentWaveStartTime_;
    while (spawnUnitIndex_ < spawns.size() && waveTime > spawns[spawnUnitIndex_].time) {
        fight_.UnitsController().Dispatch(spawns[spawnUnitIndex_++]);
    }
}

bool WaveController::CanCallWave() const {
    if (!currentWaveData_ || fight_.BattlePaused() || fight_.BattleEnded() || fight_.BattleTimerStalled()) return false;
    return !fight_.BattleStarted() || fight_.BattleTime() < currentWaveStartTime_;
}

void WaveController::CallWaveButtonClicked() {
    if (!CanCallWave()) return;
    const float early = std::max(currentWaveStartTime_ - fight_.BattleTime(), 0.0f);
    currentWaveStartTime_ = fight_.BattleTime();
    if (!fight_.BattleStarted()) {
        fight_.StartFirstWave();
        return;
    }
    if (currentWaveIndex_ > 0 && !currentWaveData_->requireClear) {
        fight_.HandleBonusManaEarned(Engine::ToInt(std::floor((early + 0.5f) * 2 + 10)));
        accumulatedCallEarlyTime_ += early;
    }
    fight_.HandleCooldownsReduced(early);
}

bool WaveController::IsFieldClear() const {
    return fight_.UnitsController().Enemies().empty() && fight_.SpawnItemsController().ItemsCount() == 0;
}

bool WaveController::TestWinConditions() const {
    return victoryDelayTime_ <= 0 && fight_.UnitsController().NeedToKillEnemiesCount() == 0 &&
           fight_.SpawnItemsController().ItemsCount() == 0;
}

}  // namespace Qarn
