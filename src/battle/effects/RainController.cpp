/*
 * Puts layers of weather below the fight's object and remembers each in rains_ until ResetBattle
 * destroys them. One of them, levelRain_, is the level's own, and ramps and changes of light reach
 * only that one. It is made by Init, or by the first ramp.
 */
#include "battle/effects/RainController.h"

#include "battle/BattlePrefabContainer.h"
#include "battle/hub/FightController.h"
#include "combat/BattleNumbers.h"
#include "engine/scene/SceneObject.h"

namespace Qarn {

void RainController::Init() {
    const auto& data = fight_.Level().Rain();
    if (data && data->drops > 0) ShowLevelRain(data->drops);
}

void RainController::RainRamp(std::int32_t drops, float seconds) {
    if (!fight_.Level().Rain()) return;
    // Init makes no layer for a row with 0 drops, so the ramp then starts from an empty one.
    if (!levelRain_) ShowLevelRain(0);
    levelRain_->Ramp(drops, seconds);
}

void RainController::ShowLevelRain(std::int32_t drops) {
    levelRain_ = &SpawnRain();
    levelRain_->InitDrops(*fight_.Level().Rain(), drops, fight_.Level().Night().ambientLight);
}

void RainController::SetAmbientLight(float light) {
    if (levelRain_) levelRain_->SetAmbientLight(light);
}

Rain& RainController::SpawnRain() {
    Rain& rain = Instantiate(fight_.BattlePrefabContainer().RainPrefab(), &fight_.Object());
    rain.Object().SetLocalPosition({Constants::UnscaledBattlefieldOffset, 0});
    rains_.emplace_back(&rain);
    return rain;
}

void RainController::ResetBattle() {
    for (const auto& rain : rains_) {
        // DespawnRain leaves the entry in rains_, so it is tested first.
        if (rain) DespawnRain(*rain);
    }
    rains_.clear();
    levelRain_ = nullptr;
}

}  // namespace Qarn
