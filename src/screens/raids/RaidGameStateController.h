#pragma once

#include <memory>

#include "map/RaidIds.h"
#include "screens/MenuGameStateController.h"

namespace Qarn {

class RaidSection;
namespace UI {
class TabButton;
}

// The raids: one page for those that give charms of all kinds, and one for those that help one kind of cards.
class RaidGameStateController final : public MenuGameStateController {
public:
    void ObtainData(const std::shared_ptr<IGameStateData>& data) override;
    void ShowMenu() override;
    void HideMenu() override;

    void OnCreate() override;

private:
    UI::TabButton& Tab(RaidTier tier) const;
    RaidSection& Section(RaidTier tier) const;
    void DrawTab(RaidTier tier) const;
    // Shows the page, with those who guard its raid.
    void HandleTabClick(RaidTier tier);

    RaidTier tier_ = RaidTier::Generic;  // of the page that is shown first
};

}  // namespace Qarn
