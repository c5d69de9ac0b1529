#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "engine/templates/Template.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class LevelData;
class ScoutReportUnitAndCount;
struct UnitType;

// All enemies of a level, before the battle. A tap on one whom the player has met explains it.
class ScoutReportPopup final : public CustomClosablePopup {
public:
    // The kinds of enemies with their numbers, the most frequent first.
    static std::vector<std::pair<const UnitType*, std::int32_t>> EnemiesOf(const LevelData& level);

    void Init(const LevelData& level);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::TemplateOf<ScoutReportUnitAndCount> enemyPrefab_;
};

ScoutReportPopup& OpenScoutReportPopUp(const LevelData& level);

}  // namespace Qarn
