/*
 * Runs the waves of a battle from the battle clock. Each tick prepares a wave if none is current,
 * starts it when its time has come, sends out the units that are due and lets go of the wave once
 * all are out. A null currentWaveData_ therefore means that the next wave is awaited or, after the
 * last one, that the victory check runs. Init has to come first, since it sets the list that the
 * other methods read.
 */
#include "battle/waves/WaveController.h"

#include <cmath>

#include "battle/hub/BattleTimer.h"
#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/hub/SpawnItemsController.h"
#include "battle/scripting/BattleActionsController.h"
#include "battle/units/UnitsController.h"
#include "combat/BattleEvents.h"
#include "engine/base/Numbers.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

// The mana that the player gets for calling a wave so many seconds early.
static std::int32_t EarlyCallMana(float seconds, bool isEndless) {
    constexpr float Base = 10, ExtraSeconds = 0.5f;
    const float perSecond = isEndless ? 5 : 2;
    // Four seconds early give 10 + 2 * 4.5 = 19 mana, or 10 + 5 * 4.5 = 32.5, rounded down to 32,
    // in an endless battle.
    return Engine::ToInt(std::floor(Base + perSecond * (seconds + ExtraSeconds)));
}

void WaveController::Init(const std::vector<BattleWaveData>& waves) {
    waves_ = &waves;
    currentWaveData_ = nullptr;
    currentWaveIndex_ = 0;
    victoryDelayTime_ = DEFAULT_DELAY_VICTORY_LENGTH;
    accumulatedCallEarlyTime_ = 0;
    if (!waves.empty() || IsEndless()) PrepareWave(0);
}

bool WaveController::IsEndless() const { return fight_.Level().IsEndless(); }

const BattleWaveData& WaveController::CurrentWave() const {
    return IsEndless() ? endlessWave_ : waves_->at(currentWaveIndex_);
}

std::int32_t WaveController::WaveCount() const { return static_cast<std::int32_t>(waves_->size()); }

bool WaveController::IsLastWave() const { return !IsEndless() && currentWaveIndex_ + 1 >= WaveCount(); }

void WaveController::PrepareWave(std::int32_t index) {
    currentWaveIndex_ = index;
    // The new wave overwrites the old one in place, so a reference obtained from CurrentWave
    // earlier shows the new wave from here on.
    if (IsEndless()) endlessWave_ = fight_.Level().GenerateBattleWave(index + 1, fight_.Random().Next());
    currentWaveData_ = &CurrentWave();
    currentWaveStarted_ = false;
    // The delay counts from the moment of preparation, not from the start of the previous wave.
    currentWaveStartTime_ = fight_.BattleTimer().BattleTime() + currentWaveData_->timeDelta;
    spawnUnitIndex_ = 0;
    // Triggered after the fields are set, so that listeners which ask this controller see the new
    // wave.
    GlobalNotifier::Instance().Trigger(WavePreparedEvent());
    fight_.BattleActionsController().RunCountdownActions(index);
}

void WaveController::UpdateTick(float dt) {
    if (!currentWaveData_) PrepareNextWave();
    if (!currentWaveData_) {
        // Still null before the last wave means that the next one waits for a clear field.
        if (!IsLastWave()) return;
        // The delay runs down only after the last wave has entered completely.
        if (victoryDelayTime_ > 0) victoryDelayTime_ -= dt;
        if (TestWinConditions()) fight_.SetShouldEndBattleFlag();
        return;
    }
    if (!currentWaveStarted_ && fight_.BattleTimer().BattleTime() >= currentWaveStartTime_) {
        currentWaveStarted_ = true;
        fight_.HandleWaveStarted(currentWaveIndex_);
    }
    if (currentWaveStarted_) SpawnUnits();
    // The index stays, so CurrentWave still returns this wave until the next is prepared.
    if (spawnUnitIndex_ >= currentWaveData_->spawns.size()) currentWaveData_ = nullptr;
}

void WaveController::PrepareNextWave() {
    if (IsLastWave()) return;
    const std::int32_t next = currentWaveIndex_ + 1;
    if (!IsEndless() && waves_->at(next).requireClear && !IsFieldClear()) return;
    PrepareWave(next);
}

void WaveController::SpawnUnits() {
    const std::vector<SpawnUnitData>& spawns = currentWaveData_->spawns;
    const float waveTime = fight_.BattleTimer().BattleTime() - currentWaveStartTime_;
    // The spawns have to be sorted by time, because the loop stops at the first that isn't due.
    // After a long tick several units may enter together.
    while (spawnUnitIndex_ < spawns.size() && waveTime > spawns[spawnUnitIndex_].time) {
        fight_.UnitsController().Dispatch(spawns[spawnUnitIndex_++]);
    }
}

bool WaveController::CanCallWave() const {
    if (!currentWaveData_ || fight_.BattleEnded() || fight_.BattleTimer().Stalled()) return false;
    // Before the battle starts the prepared wave can be called at any time, afterwards only until
    // its start time.
    return !fight_.BattleStarted() || fight_.BattleTimer().BattleTime() < currentWaveStartTime_;
}

void WaveController::CallWaveButtonClicked() {
    if (!fight_.BattlePaused()) CallWave();
}

void WaveController::CallWave() {
    if (!CanCallWave() || !fight_.CanBattleStart()) return;
    // Has to be read before the start time is moved: a start at 50 called at 42 is 8 seconds
    // early.
    const float early = std::max(currentWaveStartTime_ - fight_.BattleTimer().BattleTime(), 0.0f);
    // The next tick now starts the wave, and its spawn times count from this moment.
    currentWaveStartTime_ = fight_.BattleTimer().BattleTime();
    if (!fight_.BattleStarted()) {
        fight_.StartFirstWave();
        return;
    }
    // The first wave and waves that wait for a clear field bring no mana, but the cooldowns below
    // are reduced for them too.
    if (currentWaveIndex_ > 0 && !currentWaveData_->requireClear) {
        const std::int32_t mana = EarlyCallMana(early, IsEndless());
        fight_.ManaController().AddMana(mana);
        BonusManaEarned(mana);
        accumulatedCallEarlyTime_ += early;
    }
    fight_.HandleCooldownsReduced(early);
}

bool WaveController::HasMoreEnemies() const {
    return currentWaveData_ || !IsLastWave() || fight_.SpawnItemsController().ItemsCount() > 0;
}

bool WaveController::IsFieldClear() const {
    return fight_.UnitsController().Enemies().empty() && fight_.SpawnItemsController().ItemsCount() == 0;
}

bool WaveController::TestWinConditions() const {
    return victoryDelayTime_ <= 0 && fight_.UnitsController().NeedToKillEnemiesCount() == 0 &&
           fight_.SpawnItemsController().ItemsCount() == 0;
}

}  // namespace Qarn
