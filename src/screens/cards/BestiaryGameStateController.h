#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "combat/FactionTypeUtils.h"
#include "combat/units/BestiaryGameStateData.h"
#include "screens/MenuGameStateController.h"

namespace Engine {
class PageView;
}

namespace Qarn {

struct UnitType;

// A book about the enemies that the player has met, with a mark for each of their factions.
class BestiaryGameStateController final : public MenuGameStateController {
public:
    void ObtainData(const std::shared_ptr<IGameStateData>& data) override;
    void ShowMenu() override;
    void HideMenu() override;
    void OnCreate() override;

private:
    void FindKnownEnemies();
    void AddFactions();
    // Shows the first of these enemies.
    void FilterUnits(FactionTypeMask factions);
    void ShowPage(int page);
    Engine::PageView& Pages() const;

    std::int32_t powerLevel_ = BestiaryGameStateData::DEFAULT_BESTIARY_POWER_LEVEL;
    std::vector<const UnitType*> known_, shown_;
};

}  // namespace Qarn
