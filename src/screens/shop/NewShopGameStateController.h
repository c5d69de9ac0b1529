#pragma once

#include <memory>
#include <vector>

#include "cards/chests/ChestOpener.h"
#include "framework/events/Slot.h"
#include "screens/MenuGameStateController.h"
#include "shop/NewShopGameStateData.h"

namespace Qarn {

namespace GameConfigs {
struct LibChest;
}
namespace UI {
class TabButton;
}

// The shop. One chest at a time is opened in front of it. NewShopGameStateData says where it begins.
class NewShopGameStateController final : public MenuGameStateController {
public:
    void ObtainData(const std::shared_ptr<IGameStateData>& data) override;
    void ShowMenu() override;
    void HideMenu() override;

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void ShowOdds();
    void Say(const GameConfigs::LibChest& chest);
    void OpenChest(const GameConfigs::LibChest& chest);
    void HandleMultiRewardClaim(const ChestOpener::Choice& choice, const std::vector<std::size_t>& picked);
    void HandleRewardsGiverFinished(ChestId opened);
    std::vector<UI::TabButton*> Tabs() const;
    // Opens the page that the player has asked for, or the first one with something to do.
    void OpenPage();
    void ShowOverlay(const char* name);
    void CloseOverlay();

    NewShopGameStateData data_;
};

}  // namespace Qarn
