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
    void DrawChestsBadge();
    void ShowOverlay(const char* name);
    void CloseOverlay();

    ChestId focusChestId_ = ChestId::UNDEFINED;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
