/*
 * Covers the screen by fading a single canvas group in and out. Show and Hide share one tween, and
 * both stop the running fade before they start their own. The root is active from the start of
 * Show until a fade-out has run to its end, and a picture from ShowPicture is destroyed at that
 * same moment.
 */
#include "screens/LoadingOverlay.h"

#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"
#include "levels/hints/LoadingScreenHint.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

ENGINE_COMPONENT(LoadingOverlay);

Engine::Promise<> LoadingOverlay::Show(bool animate) {
    // Without a save there is no progress to choose a hint by, so the hint stays as it is.
    if (PlayerSaveData* save = GameManager::PlayerSave()) {
        loadingScreenHint_->Init(save->GetHintProgress().GetKnownHintsId(),
                                 save->GetCampaignModeProgress().GetCampaignTotalStars(), true);
    }
    fade_.Kill();
    overlayRoot_->SetActive(true);
    SetElementsAlpha(animate ? 0 : 1);
    if (!animate) return Engine::Promise<>::Resolved();
    fade_ = Engine::Tween::To(*overlayCanvasGroup_, &Engine::CanvasGroup::Alpha, &Engine::CanvasGroup::SetAlpha, 1,
                              animDuration_);
    return fade_.WhenDone();
}

void LoadingOverlay::ShowPicture(Engine::SceneObject& picture) {
    // The player sees this picture already, so the cover must not start from alpha 0.
    Show(false);
    picture.SetParent(&overlayCanvasGroup_->Object(), Engine::Keep::Local);
    picture_ = &picture;
}

Engine::Promise<> LoadingOverlay::Hide() {
    fade_.Kill();
    // The way out starts from full cover, even if it interrupts a fade-in halfway.
    SetElementsAlpha(1);
    fade_ = Engine::Tween::To(*overlayCanvasGroup_, &Engine::CanvasGroup::Alpha, &Engine::CanvasGroup::SetAlpha, 0,
                              animDuration_)
                .OnComplete({this, [this] {
                                 overlayRoot_->SetActive(false);
                                 if (picture_) Destroy(*picture_);
                             }});
    return fade_.WhenDone();
}

void LoadingOverlay::SetElementsAlpha(float alpha) { overlayCanvasGroup_->SetAlpha(alpha); }

void LoadingOverlay::Fields(Engine::FieldReader& f) {
    f("overlayRoot", overlayRoot_)("overlayCanvasGroup", overlayCanvasGroup_)("animDuration", animDuration_);
    f("loadingScreenHint", loadingScreenHint_);
}

}  // namespace Qarn
