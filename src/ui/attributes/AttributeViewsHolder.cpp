/*
 * Fills a stat sheet with rows for attributes, faction bonuses, tower upgrades and duplicate
 * bonuses. Each public Draw method wraps its work in a function and hands it to Show, which clears
 * the old rows, runs the function and hides the groups that stay empty. Show also keeps the
 * function, so a change of language can build the same sheet again with new texts. The Add methods
 * compose a StatLine per row, and Add turns it into an instance of the row template.
 */
#include "ui/attributes/AttributeViewsHolder.h"

#include <fmt/format.h>

#include <cmath>
#include <utility>

#include "cards/attributes/AvatarAttributesLoader.h"
#include "cards/attributes/EnemyAttributesLoader.h"
#include "cards/attributes/EquipmentAttributesLoader.h"
#include "cards/attributes/HeroAttributesLoader.h"
#include "cards/attributes/SpellAttributesLoader.h"
#include "cards/attributes/TowerAttributesLoader.h"
#include "cards/equipment/EquipmentType.h"
#include "combat/FactionTypeUtils.h"
#include "combat/towers/TowerType.h"
#include "engine/base/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/LocalizationManager.h"
#include "ui/attributes/AttributeText.h"

namespace Qarn {

using Engine::Markup, Engine::SceneObject;

ENGINE_COMPONENT(AttributeViewsHolder);

namespace {

constexpr const char* DUPLICATE_BONUS_ICON_FRAME_NAME = "icon_duplicate1";

Markup Translate(std::string_view key, const Engine::TextArguments& arguments = {}) {
    return LocalizationManager::Instance().Translate(key, arguments);
}

// The group of the card picks the loader. A group without a case gives an empty collection, and so
// no attribute rows.
AttributesCollection AttributesOf(const Card& card) {
    switch (card.CardDescriptor().base.group) {
        case CardGroup::TOWER:
            return TowerAttributesLoader::LoadAttributes(card);
        case CardGroup::SPELL:
            return SpellAttributesLoader::LoadAttributes(card);
        case CardGroup::UNIT:
            return HeroAttributesLoader::LoadAttributes(card);
        case CardGroup::EQUIPMENT:
            return EquipmentAttributesLoader::LoadAttributes(card);
    }
    return {};
}

StatLine LineOf(const AttributeDescriptor& attribute) {
    StatLine line{
        .icon = attribute.iconName, .title = Translate(attribute.tooltipTitleKey), .value = AttributeText(attribute)};
    line.tooltipTitle = line.title;
    // A descriptor without parameters is translated with an empty argument list. The extra fields
    // follow, each on a line of its own.
    line.tooltipText =
        Translate(attribute.tooltipTextKey, attribute.tooltipTextParams.value_or(Engine::TextArguments()));
    if (attribute.tooltipExtraFields) {
        for (const auto& [key, arguments] : *attribute.tooltipExtraFields) {
            line.tooltipText.text += '\n' + Translate(key, arguments).text;
        }
    }
    return line;
}

Markup PercentText(float share) { return {fmt::format("{:+d}%", Engine::ToInt(std::round(share * 100)))}; }

// Whole numbers hide small gains. Then the sheet shows by how much the value grows.
Markup NextText(const AttributeDescriptor& attribute, const AttributeDescriptor& next) {
    Markup text = AttributeText(next);
    // The sum of both ends stands for the whole range, so growth at either end counts.
    const float value = attribute.minValue + attribute.maxValue, nextValue = next.minValue + next.maxValue;
    const bool isHidden = next.IsValueImproved(attribute) && text.text == AttributeText(attribute).text;
    // A range that grows from 10–20 to 10.4–20.8 still reads 10–20. The sums are 30 and 31.2, so
    // the sheet shows "+4%" instead. Growth of 1% or less keeps the unchanged text, which SetNext
    // then leaves out. The check for a positive value comes first and guards the division.
    return isHidden && value > 0 && nextValue > value * 1.01f ? PercentText(nextValue / value - 1) : text;
}

// Shows the next value only if it reads differently.
void SetNext(StatLine& line, Markup next, bool isImproved) {
    // Compares with the value in the line, so that must be set before. If the texts match, next
    // stays empty and the row shows no change.
    if (next.text == line.value.text) return;
    line.next = std::move(next);
    line.isImproved = isImproved;
}

// Returns 0 for no card, for a card that isn't a tower and for an index past the end, so callers
// can pass a missing next card without a check.
std::size_t LevelsOf(const Card* card, std::size_t upgrade) {
    const TowerType* tower = card ? card->GetTowerType() : nullptr;
    return tower && upgrade < tower->upgrades.size() ? tower->upgrades[upgrade].levels.size() : 0;
}

// Gives 0 for no card and for cards that aren't equipment, which makes AddFactionBonuses skip
// them.
float FactionBonus(const Card* card, FactionType faction) {
    const EquipmentType* equipment = card ? card->GetEquipmentType() : nullptr;
    return equipment ? equipment->factionMultipliers[faction] : 0;
}

}  // namespace

void AttributeViewsHolder::OnCreate() {
    LocalizationManager::Instance().OnLocalizationUpdated.Add(this, [this] {
        // Show takes its parameter by value, so it works on a copy and can safely assign that to
        // draw_ again.
        if (draw_) Show(draw_);
    });
}

void AttributeViewsHolder::Show(std::function<void()> draw) {
    draw_ = std::move(draw);
    const auto parents = {attributesParent_.Get(), towerUpgradesParent_.Get(), duplicateBonusParent_.Get()};
    // The old rows have to be gone before the new ones are drawn, because the last step judges by
    // the children whether a group is empty.
    for (SceneObject* parent : parents) Brimwick::Extensions::DestroyChildrenImmediate(*parent);
    draw_();
    for (SceneObject* parent : parents) parent->SetActive(!parent->Children().empty());
}

void AttributeViewsHolder::DrawCardAttributes(const Card& card, bool showDuplicateBonus) {
    // The function outlives this call, as Show keeps it, so it holds a copy of the card instead of
    // the reference.
    Show([this, card, showDuplicateBonus] {
        // Nothing is added for an empty card, and Show then hides all three groups.
        if (card.IsEmptyCard()) return;
        AddAttributes(AttributesOf(card));
        AddFactionBonuses(card, nullptr);
        AddTowerUpgrades(card, nullptr);
        if (showDuplicateBonus) AddDuplicateBonuses(card);
    });
}

void AttributeViewsHolder::DrawCardAttributes(const Card& card, const Card& next) {
    Show([this, card, next] {
        // Lives until the end of this function, which covers the pointer passed to AddAttributes.
        const AttributesCollection nextAttributes = AttributesOf(next);
        AddAttributes(AttributesOf(card), &nextAttributes);
        AddFactionBonuses(card, &next);
        AddTowerUpgrades(card, &next);
        // Gets no next card, so these rows show the present state without a comparison.
        AddDuplicateBonuses(card);
    });
}

void AttributeViewsHolder::DrawAvatarAttributes(const UnitType& avatar) {
    // Loads the attributes once and keeps them. Their texts are made in LineOf during each
    // drawing, so they still follow a change of language.
    Show([this, attributes = AvatarAttributesLoader::LoadAttributes(avatar)] { AddAttributes(attributes); });
}

void AttributeViewsHolder::DrawEnemyAttributes(const UnitType& enemy, std::int32_t powerLevel) {
    Show([this, attributes = EnemyAttributesLoader::LoadAttributes(enemy, powerLevel)] { AddAttributes(attributes); });
}

void AttributeViewsHolder::AddAttributes(const AttributesCollection& attributes, const AttributesCollection* next) {
    // Keeps the order in which the loader inserted the attributes. The types come from the present
    // collection, so one that only the next collection has gets no row.
    for (const AttributeFieldType type : attributes.InsertOrder()) {
        const AttributeDescriptor& attribute = *attributes.GetAttributeDescriptor(type);
        StatLine line = LineOf(attribute);
        if (next) {
            const AttributeDescriptor* found = next->GetAttributeDescriptor(type);
            // If the next collection lacks the type, a fresh descriptor of the same owner and type
            // takes its place in the comparison.
            const AttributeDescriptor after = found ? *found : AttributeDescriptor(attribute.ownerType, type);
            SetNext(line, NextText(attribute, after), after.IsValueImproved(attribute));
        }
        Add(*attributesParent_, std::move(line));
    }
}

void AttributeViewsHolder::AddFactionBonuses(const Card& card, const Card* next) {
    for (const FactionType faction : FactionMultiplierTypes()) {
        const float bonus = FactionBonus(&card, faction), nextBonus = FactionBonus(next, faction);
        // Skips a faction only if neither card has a bonus for it. A bonus that the next card
        // newly brings therefore shows as "+0%" with its new value beside it.
        if (bonus == 0 && nextBonus == 0) continue;
        StatLine line{.icon = std::string(FactionTypeUtils::GetFactionTypeIconSpriteName(faction)),
                      .title = FactionTypeUtils::GetLocFactionNameLong(faction),
                      .value = PercentText(bonus)};
        line.tooltipTitle = line.title;
        line.tooltipText = Translate("UI_ATTRIBUTE_FACTION_DAMAGE_TEXT");
        // A smaller bonus is shown too, but not marked as better.
        if (next) SetNext(line, PercentText(nextBonus), nextBonus > bonus);
        Add(*attributesParent_, std::move(line));
    }
}

std::optional<std::int32_t> AttributeViewsHolder::GetTowerUpgradeUnlockRank(const Card& card, std::size_t upgrade) {
    // Tries the ranks above the present one in ascending order, so the first hit is the lowest.
    // With rank 2, a maximum of 5 and levels from rank 4 on, it tests 3 and 4 and returns 4. At
    // the maximum rank the loop doesn't run, and there is no value.
    for (std::int32_t rank = card.Rank() + 1; rank <= card.GetMaxRank(); ++rank) {
        const Card later(card.CardDescriptor(), rank);
        if (LevelsOf(&later, upgrade) > 0) return rank;
    }
    return std::nullopt;
}

void AttributeViewsHolder::AddTowerUpgrades(const Card& card, const Card* next) {
    const TowerType* tower = card.GetTowerType();
    if (!tower) return;
    // The index identifies an upgrade across ranks: the same one is looked up in the next card and
    // in the cards of later ranks.
    for (std::size_t i = 0; i < tower->upgrades.size(); ++i) {
        const TowerUpgrade& upgrade = tower->upgrades[i];
        StatLine line{.icon = upgrade.iconSpriteName, .title = Translate(upgrade.titleKey)};
        line.tooltipTitle = Translate("UI_CARDDETAILS_TOWER_UPGRADE_TITLE");
        // An upgrade with levels is shown as owned, with a tooltip line per level. One without
        // levels is shown as locked if a later rank brings it, and gets no row if none does.
        if (!upgrade.levels.empty()) {
            line.text = Translate(upgrade.textKey);
            line.tooltipText = Translate("UI_CARDDETAILS_TOWER_UPGRADE_TEXT");
            for (std::size_t level = 0; level < upgrade.levels.size(); ++level) {
                const Markup text = upgrade.levels[level].GetLocalizedStringToShow(
                    upgrade.textTypeForShow, upgrade.towerSlugUpgradeIndexForShow);
                // Levels are counted from 1 for the player.
                line.tooltipText.text += fmt::format("\n{}: {}", level + 1, text.text);
            }
        } else if (const auto rank = GetTowerUpgradeUnlockRank(card, i)) {
            line.isLocked = true;
            line.text = Translate("UI_CARDDETAILS_TEXT_LOCKED");
            line.tooltipText = Translate(upgrade.textKey);
            line.tooltipText.text += '\n' + Translate("UI_FUSEEVOLVECARDUPGRADELAYER_UPGRADE_LOCKED", {*rank}).text;
        } else {
            continue;
        }
        const std::size_t levels = upgrade.levels.size(), nextLevels = LevelsOf(next, i);
        // The sizes are unsigned, so the difference is taken only if it is positive. From 1 level
        // to 3 the row shows "+2", and a locked upgrade counts as 0 levels.
        if (nextLevels > levels) {
            line.next = {fmt::format("+{}", nextLevels - levels)};
            line.isImproved = true;
        }
        Add(*towerUpgradesParent_, std::move(line));
    }
}

void AttributeViewsHolder::AddDuplicateBonuses(const Card& card) {
    for (const auto& [name, bonus] : card.TypeObject().DuplicateBonuses()) {
        StatLine line{.icon = DUPLICATE_BONUS_ICON_FRAME_NAME, .title = Translate(bonus.titleKey)};
        line.tooltipTitle = line.title;
        // Without a duplicate each bonus appears locked, and its tooltip explains that instead of
        // listing values.
        if (card.Dups() < 1) {
            line.isLocked = true;
            line.text = Translate("CARD_DUP_BONUS_LOCKED");
            line.tooltipText = Translate("CARD_DUP_BONUS_DETAILS_LOCKED");
        } else {
            line.text = Translate("CARD_DUP_BONUS_LEVEL_X", {card.Dups()});
            line.tooltipText = Translate(bonus.textKey);
            for (const auto& [stat, target] : bonus.targets) {
                // Evaluates each target for the number of duplicates the card has. Targets whose
                // text is empty add no line to the tooltip.
                const float value = target.Evaluate(card.Dups());
                const Markup text = CardDuplicateBonusUtils::GetCardDuplicateBonusTargetValueText(stat, value);
                if (!text.text.empty()) line.tooltipText.text += '\n' + text.text;
            }
        }
        Add(*duplicateBonusParent_, std::move(line));
    }
}

void AttributeViewsHolder::Add(SceneObject& parent, StatLine line) { Instantiate(row_, &parent).Draw(std::move(line)); }

void AttributeViewsHolder::Fields(Engine::FieldReader& f) {
    f("row", row_)("attributesParent", attributesParent_)("towerUpgradesParent", towerUpgradesParent_);
    f("duplicateBonusParent", duplicateBonusParent_);
}

}  // namespace Qarn
