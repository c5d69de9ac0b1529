#include "battle/hub/FightController.h"

#include "battle/BattleEvents.h"
#include "engine/Time.h"
#include "engine/templates/FieldReader.h"
#include "levels/hints/HintBarController.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

ENGINE_COMPONENT(FightController);

IFightHintBarController* FightController::HintBarController() const { return hintBarController_.Get(); }

void FightController::PauseBattle() {
    if (battlePaused_) return;
    hintBarController_->Pause();
    battlePaused_ = true;
    SetTimescale(1);
}

void FightController::UnpauseBattle() {
    if (!battlePaused_) return;
    hintBarController_->Unpause();
    battlePaused_ = false;
    SetTimescale(fightTimescale_);
}

void FightController::SetTimescale(float timescale) {
    if (timescale == Engine::Time::Scale()) return;
    Engine::Time::SetScale(timescale);
    GlobalNotifier::Instance().Trigger(TimescaleChangedEvent());
}

void FightController::Fields(Engine::FieldReader& f) { f("hintBarController", hintBarController_); }

}  // namespace Qarn
