/*
 * Shows how near the next wave is and passes taps on through Clicked. Init chooses the text,
 * empties the bar and starts an endless throb, which runs until Kill replaces it with a fade that
 * ends in destruction.
 */
#include "battle/hud/CallWaveButton.h"

#include <utility>

#include "engine/base/Lerp.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/LocRichText.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

ENGINE_COMPONENT(CallWaveButton);

void CallWaveButton::OnCreate() {
    button_->Clicked.Add(this, [this] { Clicked(); });
}

void CallWaveButton::Init(bool isFirstWave) {
    locText_->SetTextKey(isFirstWave ? "UI_GAMEBAR_START_BATTLE" : "UI_GAMEBAR_CALL_EARLY");
    SetFillPercent(0);
    callButtonScaleSequence_ = TweenHelper::ThrobInfinite(Object(), 0, SCALE_MIN, SCALE_MAX, SCALE_DURATION);
}

void CallWaveButton::SetFillPercent(float fillPercent) {
    // Squeezes 0 to 1 into the visible part of the picture: 0.5 becomes 0.07 + 0.85 * 0.5 = 0.495.
    fillBarImage_->SetFillAmount(Engine::Lerp(NEXT_WAVE_FILL_MIN, NEXT_WAVE_FILL_MAX, fillPercent));
}

void CallWaveButton::Kill() {
    // Only the first call gets past this, so the fade and the destruction are started once.
    if (std::exchange(isLeaving_, true)) return;
    button_->SetInteractable(false);
    callButtonScaleSequence_.Kill();
    TweenHelper::ScaleFadeOut(*canvasGroup_, 0, FADEOUT_DURATION, FADEOUT_SCALE_MAX)
        .SetEase(Engine::Ease::OutBack)
        .OnComplete(TweenHelper::DestroyCallback(Object()));
}

void CallWaveButton::Fields(Engine::FieldReader& f) {
    f("fillBarImage", fillBarImage_)("locText", locText_)("button", button_)("canvasGroup", canvasGroup_);
}

}  // namespace Qarn
