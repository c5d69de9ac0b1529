#pragma once

#include <memory>
#include <vector>

#include "cards/Card.h"
#include "cards/EquipmentSlot.h"
#include "engine/templates/Template.h"
#include "screens/MenuGameStateController.h"

namespace Qarn {

class AvatarCardSlotHolder;
class UnitUiView;

// The avatar in a room of his own, with what he wears. A tap on a slot shows what else fits there.
class AvatarViewGameStateController final : public MenuGameStateController {
public:
    void ObtainData(const std::shared_ptr<IGameStateData>& data) override;
    void ShowMenu() override;
    void HideMenu() override;
    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

    // For the template.
    void ClosePanner();
    void GoToCards();

private:
    void DrawSlots();
    void DrawAvatar(bool isCheering);
    void OpenPanner(EquipmentSlot slot);
    void HideChoices();
    void Equip(EquipmentSlot slot, const Card& card);

    Engine::TemplateOf<AvatarCardSlotHolder> slotPrefab_;
    Engine::Template choicePrefab_;
    std::vector<Engine::Ref<AvatarCardSlotHolder>> slots_;  // in the order of EquipmentSlot
    Engine::Ref<UnitUiView> avatar_;
    bool showCardsButton_ = false;
};

}  // namespace Qarn
