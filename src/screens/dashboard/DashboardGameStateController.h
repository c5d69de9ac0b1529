#pragma once

#include <optional>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/templates/Template.h"
#include "framework/events/Slot.h"
#include "screens/MenuGameStateController.h"
#include "screens/dashboard/DashboardNews.h"

namespace Qarn {

class DashboardButton;

// The home screen: the camp of the player's heroes, and what is new today.
class DashboardGameStateController final : public MenuGameStateController {
public:
    void ShowMenu() override;
    void HideMenu() override;
    void HandleEscKey() override;

    // The main button leads to the campaigns.
    void OpenCampaigns();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void ListenToChanges();
    // The avatar and the first heroes of the deck sit at the fire.
    void ShowHeroes();
    // The last place that the player has conquered stands in the background.
    void ShowLandmark();
    // The game modes that aren't always open.
    void ShowModes();
    // Shows what there is now, if the player is here.
    void Refresh();
    // Counts down. When something opens or closes, or a new day begins, there is more to change.
    void UpdateTimes();
    void UpdateBoxes(bool animate);
    void UpdateFeatures();

    Engine::TemplateOf<DashboardButton> modeButtonPrefab_;
    std::vector<DashboardButton*> modeButtons_;
    Engine::DateTime day_;              // on the server's calendar
    Engine::DateTime nextOfferChange_;  // when the shop gets or loses an offer or a gift
    std::optional<DashboardNews> news_;
    bool hasCommunities_ = false;  // somewhere to meet other players
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
