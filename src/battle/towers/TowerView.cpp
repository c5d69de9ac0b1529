/*
 * Shows a tower in the battle: its sprites, its figures and a row of upgrade indicators. Init
 * creates one indicator for each upgrade, and RedrawUpgradeIndicators later hides, colours and
 * places them by cost and mana.
 */
#include "battle/towers/TowerView.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "levels/LevelAssetContainer.h"
#include "shell/GameManager.h"

namespace Qarn {

using Engine::Vec3;

ENGINE_COMPONENT(TowerView);

void TowerView::Init(const TowerType& type, bool isNight) {
    InitItems(type, isNight);
    for (std::size_t i = 0; i < type.upgrades.size(); ++i) {
        upgradeIndicators_.push_back(&Instantiate(upgradeIndicatorPrefab_, upgradeIndicatorsRoot_.Get()));
    }
}

void TowerView::ShowSprite(Engine::SceneObject& object, const Engine::Sprite& sprite, const Engine::Vec2& position,
                           bool isNight) {
    object.SetLocalPosition({position, 0});
    auto& renderer = object.Require<Engine::SpriteRenderer>();
    renderer.SetSprite(sprite);
    if (isNight) renderer.SetMaterial(GameManager::Instance()->LevelAssetContainer()->TowerNightMaterial());
}

void TowerView::RedrawUpgradeIndicators(std::span<const std::optional<std::int32_t>> costs, std::int32_t mana) {
    constexpr float Right = 60, Y = -15, Spacing = 26;
    const auto shown = std::ranges::count_if(costs, [](const auto& cost) { return cost.has_value(); });
    // The row ends at a fixed place and grows to the left: two indicators stand at 8 and 34, three
    // at -18, 8 and 34.
    float x = Right - Spacing * static_cast<float>(shown);
    for (std::size_t i = 0; i < upgradeIndicators_.size(); ++i) {
        Engine::SceneObject& object = upgradeIndicators_[i]->Object();
        // The costs must have an entry for each indicator. Hidden ones take no place, so no gaps
        // appear.
        object.SetActive(costs[i].has_value());
        if (!costs[i]) continue;
        upgradeIndicators_[i]->SetAffordable(mana >= *costs[i]);
        object.SetLocalPosition({x, Y, 0});
        x += Spacing;
    }
}

void TowerView::ApplyWendleItemsCharacterMap(std::string_view name) {
    for (WendleTowerItemView* item : Items()) item->Animatable().ApplyCharacterMap(name);
}

void TowerView::Fields(Engine::FieldReader& f) {
    // The base class has fields of its own, which would stay unread without this call.
    BaseTowerView::Fields(f);
    f("upgradeIndicatorPrefab", upgradeIndicatorPrefab_)("towerSortingGroup", towerSortingGroup_);
    f("upgradeIndicatorsRoot", upgradeIndicatorsRoot_)("effectsRoot", effectsRoot_);
}

}  // namespace Qarn
