/*
 * Follows the cut scene by polling: each update compares whether one is playing with isShown_, and
 * a difference calls ShowScene() or HideScene(). These flip isShown_, so a change is handled once,
 * and pass it on to the camera and the bars. The skip button only tells CutSceneController to
 * skip; the view closes when an update sees that the scene is over.
 */
#include "battle/hud/scenes/CutSceneView.h"

#include "battle/hub/FightController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/input/BattleCameraController.h"
#include "battle/scripting/CutSceneController.h"
#include "engine/templates/FieldReader.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"

namespace Qarn {

using Engine::Tween;

ENGINE_COMPONENT(CutSceneView);

void CutSceneView::OnCreate() {
    FightController& fight = *FightController::Instance();
    skipButton_->Clicked.Add(this, [&fight] { fight.CutSceneController().Skip(); });
    fight.FightStarted.Add(this, [this] {
        if (isShown_) HideScene();  // which was under way before a restart; there may already be a new one
    });
    // Sets up the hidden state without HideScene(), which would also end a scene for the camera,
    // though none has begun.
    HideUI(false);
}

void CutSceneView::OnUpdate(float) {
    const CutSceneController& scene = FightController::Instance()->CutSceneController();
    progressBar_->SetLocalScale({scene.Progress(), 1, 1});
    if (scene.IsPlayingCutscene() != isShown_) isShown_ ? HideScene() : ShowScene();
}

void CutSceneView::ShowScene() {
    const FightController& fight = *FightController::Instance();
    const CutSceneController& scene = fight.CutSceneController();
    isShown_ = true;
    fight.BattleOverlay().SetFastForwardOff();
    fight.BattleCameraController().CutSceneStart(scene.Center());
    ShowUI(scene.IsAnimated(), scene.CanSkip());
}

void CutSceneView::HideScene() {
    const FightController& fight = *FightController::Instance();
    isShown_ = false;
    fight.BattleCameraController().CutSceneEnd();
    HideUI(fight.CutSceneController().IsAnimated());
}

void CutSceneView::ShowUI(bool needAnimation, bool showSkipButton) {
    ScaleBars(1, needAnimation);
    skipButton_->Object().SetActive(showSkipButton);
    // The fade waits for SKIP_BUTTON_DELAY, and without this the button would keep the alpha of 1
    // from the last scene until then.
    skipButtonCanvasGroup_->SetAlpha(0);
    Tween::To(*skipButtonCanvasGroup_, &Engine::CanvasGroup::Alpha, &Engine::CanvasGroup::SetAlpha, 1,
              ANIMATION_DURATION)
        .SetDelay(SKIP_BUTTON_DELAY);
}

void CutSceneView::HideUI(bool needAnimation) {
    ScaleBars(0, needAnimation);
    skipButton_->Object().SetActive(false);
}

void CutSceneView::ScaleBars(float height, bool needAnimation) {
    for (const auto& bar : blackBars_) {
        // A bar may still be sliding the other way. Its old tween would compete for the height,
        // and its callback could switch off a bar that is now being shown.
        Tween::KillAll(*bar);
        bar->SetActive(true);
        const auto hide = [&bar = *bar, height] { bar.SetActive(height > 0); };  // or it would still take touches
        if (needAnimation) {
            ScaleTo(*bar, {1, height, 1}, ANIMATION_DURATION).OnComplete(hide);
        } else {
            bar->SetLocalScale({1, height, 1});
            hide();
        }
    }
}

void CutSceneView::Fields(Engine::FieldReader& f) {
    f("blackBars", blackBars_)("progressBar", progressBar_)("skipButton", skipButton_);
    f("skipButtonCanvasGroup", skipButtonCanvasGroup_);
}

}  // namespace Qarn
