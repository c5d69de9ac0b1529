#pragma once

#include <memory>

#include "framework/presentation/SpriteProvider.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Engine {
class Image;
}

namespace Qarn {

class LocRichText;
struct Hint;

// Popup with a hint that the player has tapped during a battle.
class HintPanelPopup final : public CustomClosablePopup {
public:
    void Init(const Hint& hint);
    void Close() override;

    void Fields(Engine::FieldReader& f) override;

private:
    std::shared_ptr<const Brimwick::SpriteProvider> attributeSpriteSheet_;
    Engine::Ref<Engine::SceneObject> iconParent_;
    Engine::Ref<Engine::Image> iconImage_;
    Engine::Ref<LocRichText> text_;
};

HintPanelPopup& OpenHintPanelPopUp(const Hint& hint);

}  // namespace Qarn
