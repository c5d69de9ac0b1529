#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "cards/Card.h"
#include "engine/templates/Template.h"
#include "ui/attributes/StatRow.h"

namespace Qarn {

class AttributesCollection;

// Component of ui/StatSheet, the stat sheet of a card, the avatar or an enemy. Below the values are the upgrades of a
// tower and the bonuses for duplicates.
class AttributeViewsHolder final : public Engine::Component {
public:
    void DrawCardAttributes(const Card& card, bool showDuplicateBonus);
    // Shows next to each value what an upgrade would change.
    void DrawCardAttributes(const Card& card, const Card& next);
    void DrawAvatarAttributes(const UnitType& avatar);
    // The power level is that of the battle.
    void DrawEnemyAttributes(const UnitType& enemy, std::int32_t powerLevel);

    // Returns the rank at which a tower gets an upgrade that it doesn't have yet, or no value if it never does.
    static std::optional<std::int32_t> GetTowerUpgradeUnlockRank(const Card& card, std::size_t upgrade);

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void Show(std::function<void()> draw);
    void AddAttributes(const AttributesCollection& attributes, const AttributesCollection* next = nullptr);
    void AddFactionBonuses(const Card& card, const Card* next);
    void AddTowerUpgrades(const Card& card, const Card* next);
    void AddDuplicateBonuses(const Card& card);
    void Add(Engine::SceneObject& parent, StatLine line);

    Engine::TemplateOf<StatRow> row_;
    Engine::Ref<Engine::SceneObject> attributesParent_, towerUpgradesParent_, duplicateBonusParent_;
    std::function<void()> draw_;  // draws the sheet again when the language changes
};

}  // namespace Qarn
