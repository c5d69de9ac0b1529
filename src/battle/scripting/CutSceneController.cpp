/*
 * Begins, skips and ends cut scenes, and keeps the state that tells which controls are off and
 * whether the overlay is hidden. CutSceneMode is the way in: with ON it begins a scene, or adjusts
 * the one that plays; without ON it ends it. Skip runs its action first and then ends the scene by
 * the same way.
 */
#include "battle/scripting/CutSceneController.h"

#include <algorithm>

#include "battle/hub/BattleTimer.h"
#include "battle/hub/FightController.h"
#include "battle/hud/field/FieldIndicators.h"
#include "battle/input/BattleTouchHandler.h"
#include "battle/scripting/BattleActionsController.h"
#include "engine/base/Chance.h"

namespace Qarn {

using namespace CutSceneFlag;

void CutSceneController::CutSceneMode(std::int32_t centerMarkerTag, std::int32_t skipActionTag, std::int32_t flags) {
    if (fight_.BattleEnded()) return;
    if (flags & EXIT && fight_.Level().CutScene()) return fight_.SetShouldEndBattleFlag();
    skipActionTag_ = skipActionTag;
    if (flags & ON) {
        // Another call during a scene can add a ban but not lift one; both last until EndScene or
        // a reset.
        disableTowers_ |= (flags & DISABLE_TOWERS) != 0;
        disableHeroes_ |= (flags & DISABLE_HEROES) != 0;
        if (!isPlaying_) Begin(centerMarkerTag, flags);
    } else if (isPlaying_) {
        isAnimated_ = flags & ANIMATE;
        if (flags & RESTORE_GAMEBAR) hidesOverlay_ = false;
        EndScene();
    }
}

void CutSceneController::Begin(std::int32_t centerMarkerTag, std::int32_t flags) {
    isPlaying_ = hidesOverlay_ = true;
    isAnimated_ = flags & ANIMATE;
    canSkip_ = flags & SKIP;
    restoresOverlay_ = flags & RESTORE_GAMEBAR;
    startTime_ = fight_.BattleTimer().BattleTime();
    // Needs startTime_, which is set just above.
    duration_ = FindDuration();
    const LevelItemMarker* marker =
        fight_.Level().GetRandomMarkerWithTags({centerMarkerTag}, Engine::Chance::Generator());
    center_ = marker ? std::optional(marker->position) : std::nullopt;
    fight_.BattleTouchHandler().CancelTouch();
    fight_.CloseContext();
    fight_.FieldIndicators().SetHidden(true);
}

float CutSceneController::FindDuration() const {
    float duration = 0;
    for (const auto& action : fight_.Level().Actions()) {
        if (!action->EndsCutScene()) continue;
        // The last such action decides. With a delay of 5, a wave time of 30 and a start at 20 the
        // result is 15; without such an action it is 0.
        duration = action->delay;
        if (action->when >= 0) duration += fight_.WaveController().WaveTime() - startTime_;
    }
    return duration;
}

float CutSceneController::Progress() const {
    // Without a known duration the progress stays 0, which also avoids a division by zero.
    if (duration_ <= 0) return 0;
    return std::clamp((fight_.BattleTimer().BattleTime() - startTime_) / duration_, 0.0f, 1.0f);
}

void CutSceneController::Skip() {
    if (!isPlaying_ || !canSkip_) return;
    canSkip_ = false;  // a level that is only watched doesn't end before the next step
    if (skipActionTag_ != 0) fight_.BattleActionsController().RunActionsWithTag(skipActionTag_);
    if (fight_.Level().CutScene()) return fight_.SetShouldEndBattleFlag();
    // If the skip action has already ended the scene, this call finds none playing and leaves the
    // overlay as it is.
    CutSceneMode(0, 0, restoresOverlay_ ? ANIMATE | RESTORE_GAMEBAR : ANIMATE);
}

void CutSceneController::EndScene() {
    isPlaying_ = disableTowers_ = disableHeroes_ = false;
    if (!fight_.BattleEnded()) fight_.FieldIndicators().SetHidden(false);
}

void CutSceneController::ResetBattle() {
    isPlaying_ = disableTowers_ = disableHeroes_ = false;
    hidesOverlay_ = canSkip_ = isAnimated_ = restoresOverlay_ = false;
    skipActionTag_ = 0;
}

}  // namespace Qarn
