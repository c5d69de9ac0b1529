/*
 * Builds a popup with the facts of a level and one tile for each kind of enemy, ordered by number.
 * Init fills the facts, creates the tiles under "Army" and then fits the window to that grid. A
 * tap on a tile leads to the bestiary entry or to a message that the enemy is unknown, decided
 * from the player's save at the moment of the tap.
 */
#include "screens/preparation/ScoutReportPopup.h"

#include <algorithm>
#include <functional>
#include <string>

#include "battle/hud/bestiary/QuickBestiaryPopup.h"
#include "battle/hud/bestiary/ScoutReportUnitAndCount.h"
#include "combat/units/UnitType.h"
#include "engine/templates/FieldReader.h"
#include "levels/LevelData.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "ui/PopupManager.h"
#include "ui/kit/FitWindow.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/scout/ScoutReportItemsView.h"

namespace Qarn {

ENGINE_COMPONENT(ScoutReportPopup);

std::vector<std::pair<const UnitType*, std::int32_t>> ScoutReportPopup::EnemiesOf(const LevelData& level) {
    std::vector<std::pair<const UnitType*, std::int32_t>> enemies;
    for (const auto& [type, count] : level.GetEnemyListing()) enemies.emplace_back(type, count);
    // The sort is stable, so kinds with equal numbers keep the order of the level's listing: 3, 8,
    // 3 becomes 8, 3, 3 with the first 3 still ahead of the other.
    std::ranges::stable_sort(enemies, std::greater(), &decltype(enemies)::value_type::second);
    return enemies;
}

static void ExplainEnemy(const UnitType& type, std::int32_t powerLevel) {
    // A type that refers to another one is checked and explained under that other key.
    const std::string& key = type.bestiaryReferUnitTypeKey.empty() ? type.name : type.bestiaryReferUnitTypeKey;
    const UnitType* known =
        PlayerSave().GetBestiaryProgress().IsEnemyKnown(key) ? UnitType::GetBestiaryUnitType(key) : nullptr;
    if (known) {
        OpenQuickBestiaryPopUp(*known, powerLevel);
    } else {
        UI::OpenTextMessagePopup(
            UI::TextMessageConfig{{"UI_SCOUTREPORT_UNKNOWN_ENEMY_TITLE"}, {"UI_SCOUTREPORT_UNKNOWN_ENEMY_TEXT"}});
    }
}

void ScoutReportPopup::Init(const LevelData& level) {
    Part<ScoutReportItemsView>("Facts").Init(level, true);
    for (const auto& [type, count] : EnemiesOf(level)) {
        auto& view = Instantiate(enemyPrefab_, &Part("Army"));
        view.Init(*type, count);
        // The handler gets a copy of the power level, so it doesn't depend on the level existing
        // after Init.
        view.Clicked.Add(this,
                         [powerLevel = level.PowerLevel()](const UnitType& enemy) { ExplainEnemy(enemy, powerLevel); });
    }
    FitWindowToGrid(Object(), "Army", 5, 2);
}

void ScoutReportPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f("enemyPrefab", enemyPrefab_);
}

ScoutReportPopup& OpenScoutReportPopUp(const LevelData& level) { return UI::OpenPopup<ScoutReportPopup>(level); }

}  // namespace Qarn
