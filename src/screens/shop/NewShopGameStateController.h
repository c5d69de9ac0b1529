#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "cards/chests/ChestOpener.h"
#include "engine/base/OrderedMap.h"
#include "screens/MenuGameStateController.h"
#include "shop/NewShopGameStateData.h"
#include "ui/prompts/PromptManager.h"

namespace Qarn {

namespace GameConfigs {
struct LibChest;
}
namespace UI {
class TabButton;
}

// The shop. Each page is a MenuSection, named after its ShopCategory, with a tab and something that the shopkeeper says
// about it. One chest at a time is opened in front of the shop. NewShopGameStateData says where it begins.
class NewShopGameStateController final : public MenuGameStateController {
public:
    void ObtainData(const std::shared_ptr<IGameStateData>& data) override;
    void ShowMenu() override;
    void HideMenu() override;
    // Names the first chest that the player can open, for the tutorial, or the tab that leads to it.
    void AttachUIObjectIds();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void Say(const GameConfigs::LibChest& chest);
    void OpenChest(const GameConfigs::LibChest& chest);
    void HandleMultiRewardClaim(const ChestOpener::Choice& choice, const std::vector<std::size_t>& picked);
    void HandleRewardsGiverFinished(ChestId opened);
    std::vector<UI::TabButton*> Tabs() const;
    // Returns null if the shop doesn't have this page, or not now.
    UI::TabButton* FindTab(ShopCategory page) const;
    // The first page with something to do.
    UI::TabButton& FindTabWithBadge() const;
    void OpenPage(UI::TabButton& tab);
    void ShowPage(const UI::TabButton& tab);
    void HandleBadgeChanged(UI::TabButton& tab);
    void ShowOverlay(const char* name);
    void CloseOverlay();

    Engine::OrderedMap<ShopCategory, Engine::TextKey> remarks_;
    NewShopGameStateData data_;
    std::optional<PromptManager::Hold> holdPrompts_;  // while a chest opens
    bool isExplained_ = false;                        // by the tutorial
};

}  // namespace Qarn
