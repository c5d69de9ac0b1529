#include "gallery/Popup.h"

#include "engine/clips/Animator.h"
#include "engine/sound/Audio.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"

namespace Gallery {

using namespace Engine;

ENGINE_COMPONENT(Popup);

void Popup::OnCreate() {
    for (Ref<Button>& button : closeButtons_) button->Clicked.Add(this, &Popup::Close);
    Audio::Play("sounds/button_open_window");
    Object().Require<Animator>().Play("Open");
}

void Popup::Close() {
    Object().Require<CanvasGroup>().SetInteractable(false);
    StartRoutine(CloseSlowly());
}

Routine Popup::CloseSlowly() {
    auto& animator = Object().Require<Animator>();
    animator.Play("Close");
    co_await RealSeconds(animator.States().At("Close").Length());
    Destroy(Object());
}

void Popup::Fields(FieldReader& f) { f("closeButtons", closeButtons_); }

}  // namespace Gallery
