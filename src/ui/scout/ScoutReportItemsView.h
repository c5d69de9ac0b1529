#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Engine {
class Label;
}

namespace Qarn {

class LevelData;

// Component that shows what a player should know before a battle as a row of icons and numbers: lives, mana, waves,
// power level and tower slots. For an arena, where the waves never end, it shows the factions of the enemies. A tap on
// an icon explains it.
class ScoutReportItemsView final : public Engine::Component {
public:
    // Replaces the row. Some levels and clan quests don't tell the number of waves and the power level, which is
    // "Level 12" in a long row instead of "12".
    void Init(const LevelData& level, bool isLong = false);
    // Shows next to the tower slots how many towers the deck can build.
    void UpdateCardTowerCount(std::int32_t towerCount);

private:
    void AddFactions(const LevelData& level);

    std::int32_t towerSlotsCount_ = 0;
    Engine::Ref<Engine::Label> towerText_;
};

}  // namespace Qarn
