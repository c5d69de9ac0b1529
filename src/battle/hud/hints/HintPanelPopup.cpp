/*
 * Opens the popup for a hint and fills in its picture and text, both of which are optional.
 */
#include "battle/hud/hints/HintPanelPopup.h"

#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "levels/hints/Hint.h"
#include "ui/PopupManager.h"

namespace Qarn {

ENGINE_COMPONENT(HintPanelPopup);

void HintPanelPopup::Init(const Hint& hint) {
    auto& picture = Part<Engine::Image>("Picture");
    // Without a sprite name the picture is switched off, so no empty image is shown.
    picture.Object().SetActive(hint.attributeSpriteName.has_value());
    if (hint.attributeSpriteName) {
        picture.SetSprite(Engine::Sprite::Find("attributes/" + *hint.attributeSpriteName));
        picture.SetNativeSize();
    }
    // Without a key the label keeps the text it already has.
    if (hint.textKey) Part<Engine::Label>("Text").SetKey({*hint.textKey});
}

HintPanelPopup& OpenHintPanelPopUp(const Hint& hint) { return UI::OpenPopup<HintPanelPopup>(hint); }

}  // namespace Qarn
