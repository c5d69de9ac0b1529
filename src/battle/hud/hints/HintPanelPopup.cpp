#include "battle/hud/hints/HintPanelPopup.h"

#include "audio/AudioManager.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"
#include "levels/hints/Hint.h"
#include "localization/LocRichText.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"

namespace Qarn {

ENGINE_COMPONENT(HintPanelPopup);

void HintPanelPopup::Init(const Hint& hint) {
    iconParent_->SetActive(hint.attributeSpriteName.has_value());
    if (hint.attributeSpriteName) {
        iconImage_->SetSprite(attributeSpriteSheet_->GetSprite(*hint.attributeSpriteName));
        iconImage_->SetNativeSize();
    }
    if (hint.textKey) text_->SetTextKey(*hint.textKey);
}

void HintPanelPopup::Close() {
    CustomClosablePopup::Close();
    GameManager::Instance()->AudioManager()->PlaySfx(SFX::CLOSE_WINDOW);
}

void HintPanelPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f("attributeSpriteSheet", attributeSpriteSheet_)("iconParent", iconParent_)("iconImage", iconImage_)("text", text_);
}

HintPanelPopup& OpenHintPanelPopUp(const Hint& hint) {
    using UI::PopupManager;
    auto& popup = PopupManager::Instance()->CreatePopup<HintPanelPopup>(PopupManager::PopupType::HintPanelPopup);
    popup.Init(hint);
    popup.Open();
    return popup;
}

}  // namespace Qarn
