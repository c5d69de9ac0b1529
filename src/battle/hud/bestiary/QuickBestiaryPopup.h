#pragma once

#include <cstdint>

#include "battle/units/views/UnitUiView.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class LocRichText;

// Popup that explains an enemy during a battle.
class QuickBestiaryPopup final : public CustomClosablePopup {
public:
    void Init(const UnitType& type, std::int32_t powerLevel);
    void Close() override;

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<LocRichText> unitNameText_, unitDescriptionText_;
    Engine::Ref<Engine::Label> healthText_, livesText_;
    Engine::TemplateOf<UnitUiView> unitViewPrefab_;
    Engine::Ref<Engine::SceneObject> unitParent_;
};

// The power level is that of the battle's enemies.
QuickBestiaryPopup& OpenQuickBestiaryPopUp(const UnitType& enemy, std::int32_t powerLevel);

}  // namespace Qarn
