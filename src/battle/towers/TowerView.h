#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "battle/towers/BaseTowerView.h"
#include "battle/towers/TowerUpgradeIndicator.h"
#include "engine/draw/RendererGroup.h"

namespace Qarn {

// Component that shows a tower on the battlefield, with its effects and a mark for each upgrade that players can buy.
class TowerView final : public BaseTowerView {
public:
    static constexpr int EFFECTS_START_SORTING_ORDER = 4;  // of the first effect

    void Init(const TowerType& type, bool isNight);

    Engine::SortingGroup& TowerSortingGroup() const { return *towerSortingGroup_; }
    Engine::SceneObject& EffectsRoot() const { return *effectsRoot_; }

    // Takes the cost of the next level of each upgrade. Upgrades without one have no mark.
    void RedrawUpgradeIndicators(std::span<const std::optional<std::int32_t>> costs, std::int32_t mana);
    void ApplyWendleItemsCharacterMap(std::string_view name);

    void Fields(Engine::FieldReader& f) override;

private:
    void ShowSprite(Engine::SceneObject& object, const Engine::Sprite& sprite, const Engine::Vec2& position,
                    bool isNight) override;

    Engine::TemplateOf<TowerUpgradeIndicator> upgradeIndicatorPrefab_;
    Engine::Ref<Engine::SortingGroup> towerSortingGroup_;
    Engine::Ref<Engine::SceneObject> upgradeIndicatorsRoot_, effectsRoot_;
    std::vector<TowerUpgradeIndicator*> upgradeIndicators_;  // one for each upgrade
};

}  // namespace Qarn
