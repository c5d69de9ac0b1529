#pragma once

#include <string>
#include <vector>

#include "battle/hud/bestiary/NewEnemyIndicator.h"
#include "framework/events/Slot.h"
#include "save/BestiaryProgress.h"

namespace Qarn {

// Component that shows a button for each kind of enemy that the player meets for the first time. A tap on it pauses the
// battle and explains the enemy.
class EnemyIndicatorController final : public Engine::Component {
public:
    void OnStart() override;
    void Fields(Engine::FieldReader& f) override;

private:
    // Does nothing for units that the player knows, and those that the bestiary leaves out.
    void HandleUnitDispatched(const UnitType& type);
    void ShowEnemy(const UnitType& type);
    void DisplayQuickBestiary(NewEnemyIndicator& indicator);
    void RemoveIndicators();

    Engine::TemplateOf<NewEnemyIndicator> newEnemyIndicatorPrefab_;
    Engine::Ref<Engine::SceneObject> barParent_;
    std::vector<NewEnemyIndicator*> enemyGameBars_;  // in order of appearance
    BestiaryProgress knownEnemies_;                  // of a player without a save
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
