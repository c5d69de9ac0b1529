/*
 * Passes taps on the button on as its own event, together with the icon itself, and destroys the
 * icon once its closing animation reports the end.
 */
#include "battle/hud/hints/GameBarHint.h"

#include "engine/clips/Animator.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Button.h"
#include "ui/AnimationCallBackHelper.h"

namespace Qarn {

ENGINE_COMPONENT(GameBarHint);

namespace {

constexpr const char* SCALE_FADE_OUT_ANIM_NAME = "ScaleFadeOut";

}  // namespace

void GameBarHint::OnCreate() {
    button_->Clicked.Add(this, &GameBarHint::HandleHintClick);
    animationCallBackHelper_->FinishAction.Add(this, &GameBarHint::Destroy);
}

// Only starts the animation. The object lives on until FinishAction calls Destroy, so callers can
// still use the icon right after this.
void GameBarHint::ScaleFadeOutRemove() { animator_->Play(SCALE_FADE_OUT_ANIM_NAME); }

void GameBarHint::Destroy() { Engine::Destroy(Object()); }

void GameBarHint::Fields(Engine::FieldReader& f) {
    f("button", button_)("animator", animator_)("animationCallBackHelper", animationCallBackHelper_);
}

}  // namespace Qarn
