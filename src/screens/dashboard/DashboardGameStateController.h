#pragma once

#include "framework/events/Slot.h"
#include "screens/MenuGameStateController.h"

namespace Qarn {

// The home screen: the camp of the player's heroes, and what is new today.
class DashboardGameStateController final : public MenuGameStateController {
public:
    void ShowMenu() override;
    void HandleEscKey() override;

    // The main button leads to the campaigns.
    void OpenCampaigns();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    // The avatar and the first heroes of the deck sit at the fire.
    void ShowHeroes();
    // The last place that the player has conquered stands in the background.
    void ShowLandmark();
    // The game modes that are open, and how long.
    void UpdateSideButtons();
    void UpdateBoxes(bool animate);
    void UpdateFeatures();

    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
