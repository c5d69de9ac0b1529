/*
 * Gives a popup its whole life cycle: it plays a sound and opens as it is created, and destroys
 * its object after closing.
 */
#include "gallery/Popup.h"

#include "engine/sound/Audio.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"

namespace Gallery {

using namespace Engine;

ENGINE_COMPONENT(Popup);

void Popup::OnCreate() {
    ClosablePopup::OnCreate();
    SetOnClosed([this] { Destroy(Object()); });
    Audio::Play("sounds/button_open_window");
    Open();
}

void Popup::Close() {
    // Keeps the popup's controls from reacting while it closes.
    Object().Require<CanvasGroup>().SetInteractable(false);
    ClosablePopup::Close();
}

void Popup::Fields(FieldReader& f) {
    ClosablePopup::Fields(f);
    f.Operation("Close", &Popup::Close);
}

}  // namespace Gallery
