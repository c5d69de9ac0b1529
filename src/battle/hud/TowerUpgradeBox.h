#pragma once

#include <cstddef>
#include <vector>

#include "engine/base/Rect.h"
#include "engine/clips/Animator.h"
#include "engine/templates/Template.h"

namespace Engine {
class Label;
}  // namespace Engine

namespace Qarn {

class FightController;
class TowerModel;
class TowerUpgradeButton;
struct TowerUpgrade;
struct TowerUpgradeLevel;

// Component that offers the upgrades of a tower on both sides of it. The first tap on one explains it above the cards,
// the second buys it.
class TowerUpgradeBox final : public Engine::Component {
    using Vec2 = Engine::Vec2;

public:
    void Init(FightController& fight, TowerModel& tower);
    void UpdateTick();
    // Puts the first half of the buttons to the left of the tower and the others to its right, so that they hide little
    // of the road. At an edge of the area, all are on the other side. Both rectangles are in the space of the parent.
    void EnsureOnScreenPoint(const Engine::Rect& tower, const Engine::Rect& area);
    // Without animation the box goes at once.
    void Remove(bool animated);

    void Destroy() { Engine::Destroy(Object()); }
    void Fields(Engine::FieldReader& f) override;

private:
    void HandleTowerUpgradeButtonClicked(TowerUpgradeButton& button);
    // Auto-play may have bought the upgrade while the box is open.
    void UpdateRank(TowerUpgradeButton& button);
    void ShowParchment(TowerUpgradeButton& button);
    void HideParchment();
    void ShowPrompt();
    void PreviewRange(const TowerUpgrade& upgrade, const TowerUpgradeLevel& level);

    Engine::TemplateOf<TowerUpgradeButton> towerUpgradeButtonTemplate_;
    Engine::Ref<Engine::SceneObject> towerUpgradeButtonsParent_, upgradeInfoRoot_;
    Engine::Ref<Engine::Label> upgradeTitle_, upgradeDescription_, promptText_;
    Engine::Ref<Engine::Animator> fadingAnimator_;

    FightController* fight_ = nullptr;
    TowerModel* towerModel_ = nullptr;
    Vec2 range_{0, 0};  // from the least to the largest distance, as the circle around the tower shows it
    std::vector<TowerUpgradeButton*> upgradeButtons_;
    TowerUpgradeButton* confirmStateUpgradeButton_ = nullptr;  // whose upgrade is explained
};

}  // namespace Qarn
