#pragma once

#include "engine/templates/Template.h"

namespace Qarn {

class FightController;
class TowerModel;
class TowerUpgradeBox;

// Component that opens the upgrade box of the tower that the player has tapped, and keeps it beside the tower. Its
// rectangle is the part of the screen where the box may be.
class TowerUpgradeBoxController final : public Engine::Component {
public:
    void ShowTowerUpgradeBox(FightController& fight, TowerModel& tower);
    void CloseTowerUpgradeBox(bool animated);
    bool IsOpen() const { return towerUpgradeBox_ != nullptr; }
    void UpdateTick();

    void Fields(Engine::FieldReader& f) override;

private:
    void PlaceBox() const;

    Engine::TemplateOf<TowerUpgradeBox> towerUpgradeBoxPrefab_;
    FightController* fight_ = nullptr;
    Engine::Ref<TowerUpgradeBox> towerUpgradeBox_;
    TowerModel* tower_ = nullptr;
};

}  // namespace Qarn
