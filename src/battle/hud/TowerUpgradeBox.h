#pragma once

#include <cstddef>
#include <vector>

#include "engine/base/Rect.h"
#include "engine/clips/Animator.h"
#include "engine/templates/Template.h"

namespace Engine {
class Label;
class RectTransform;
}  // namespace Engine

namespace Qarn {

class FightController;
class TowerModel;
class TowerUpgradeButton;
struct TowerUpgrade;
struct TowerUpgradeLevel;

// Component of the box beside a tower that offers its upgrades. The first tap on one explains it, the second buys it.
class TowerUpgradeBox final : public Engine::Component {
    using Vec2 = Engine::Vec2;

public:
    void Init(FightController& fight, TowerModel& tower);
    void UpdateTick();
    // Puts the box below the tower or, if there is too little room, beside it. Both are in the space of the parent. The
    // buttons don't move when the text appears below them, so that a double tap hits the same one twice.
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
    // Lets the arrow point from an edge of the box to the target, seen from the middle of the box.
    void PlaceArrow(const Vec2& target, bool isAtTop);

    Engine::TemplateOf<TowerUpgradeButton> towerUpgradeButtonTemplate_;
    Engine::Ref<Engine::SceneObject> towerUpgradeButtonsParent_, upgradeInfoRoot_;
    Engine::Ref<Engine::Label> upgradeTitle_, upgradeDescription_, promptText_;
    Engine::Ref<Engine::RectTransform> backgroundArrow_;
    Engine::Ref<Engine::Animator> fadingAnimator_;

    FightController* fight_ = nullptr;
    TowerModel* towerModel_ = nullptr;
    std::vector<TowerUpgradeButton*> upgradeButtons_;
    TowerUpgradeButton* confirmStateUpgradeButton_ = nullptr;  // whose upgrade is explained
};

}  // namespace Qarn
