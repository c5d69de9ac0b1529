#include "battle/hud/CallWaveButton.h"

#include <utility>

#include "engine/base/Lerp.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/LocRichText.h"

namespace Qarn {

using Engine::CanvasGroup, Engine::Ease, Engine::SceneObject, Engine::Sequence, Engine::Tween, Engine::Vec3;

ENGINE_COMPONENT(CallWaveButton);

static Tween ScaleTo(SceneObject& object, float scale, float duration) {
    return Tween::To(object, &SceneObject::LocalScale, &SceneObject::SetLocalScale, Vec3(scale), duration);
}

void CallWaveButton::OnCreate() {
    button_->Clicked.Add(this, [this] { Clicked(); });
}

void CallWaveButton::Init(bool isFirstWave) {
    locText_->SetTextKey(isFirstWave ? "UI_GAMEBAR_START_BATTLE" : "UI_GAMEBAR_CALL_EARLY");
    SetFillPercent(0);
    Object().SetLocalScale(Vec3(SCALE_MIN));
    callButtonScaleSequence_ = Sequence();
    callButtonScaleSequence_.Append(ScaleTo(Object(), SCALE_MAX, SCALE_DURATION).SetEase(Ease::InOutSine));
    callButtonScaleSequence_.Append(ScaleTo(Object(), SCALE_MIN, SCALE_DURATION).SetEase(Ease::InOutSine));
    callButtonScaleSequence_.SetLoops(Tween::Endless).SetRealTime();
}

void CallWaveButton::SetFillPercent(float fillPercent) {
    fillBarImage_->SetFillAmount(Engine::Lerp(NEXT_WAVE_FILL_MIN, NEXT_WAVE_FILL_MAX, fillPercent));
}

void CallWaveButton::Kill() {
    if (std::exchange(isLeaving_, true)) return;
    button_->SetInteractable(false);
    callButtonScaleSequence_.Kill();
    Sequence leaving;
    leaving.SetEase(Ease::OutBack).SetRealTime();
    leaving.Append(ScaleTo(Object(), FADEOUT_SCALE_MAX, FADEOUT_DURATION));
    leaving.Join(Tween::To(*canvasGroup_, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, FADEOUT_DURATION));
    leaving.OnComplete({this, [this] { Destroy(Object()); }});
}

void CallWaveButton::Fields(Engine::FieldReader& f) {
    f("fillBarImage", fillBarImage_)("locText", locText_)("button", button_)("canvasGroup", canvasGroup_);
}

}  // namespace Qarn
