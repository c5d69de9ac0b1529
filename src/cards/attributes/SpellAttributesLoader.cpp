/*
 * Fills the stat sheet of a spell card in one of two forms. A spell with the SUMMON flag shows the
 * unit that it calls, and other spells show their healing, slowdown or damage. Radius, mana,
 * duration, cooldown and casting values belong to both forms.
 */
#include "cards/attributes/SpellAttributesLoader.h"

#include "cards/Card.h"
#include "cards/attributes/AttributeUtils.h"
#include "cards/attributes/AttributesBuilder.h"
#include "combat/units/UnitType.h"
#include "spells/SpellType.h"

namespace Qarn {

namespace {

using enum AttributeFieldType;

// Returns the damage of the whole spell. If its charges add up, this goes from the least damage of a single one to the
// most of all.
Damage TotalDamage(const SpellType& spell) {
    const Damage damage = spell.damage + spell.intervalDamage;
    if (!spell.HasFlag(SpellFlag::CHARGESxDAMAGE)) return damage;
    // With 0 charges, the formula below would give a negative random part.
    if (spell.attacks <= 0) return {};
    const auto charges = static_cast<float>(spell.attacks);
    Damage total;
    total.base = damage.base;
    // With a base of 10, a random part of 5 and 3 charges, this is 10 * 2 + 5 * 3 = 35. The upper
    // end is then 45, three times the 15 of a single charge.
    total.random = damage.base * (charges - 1) + damage.random * charges;
    return total;
}

void AddEffects(AttributesBuilder& sheet, const SpellType& spell) {
    // A single charge isn't worth a line, and charges that add up are part of the damage already.
    if (spell.attacks >= 2 && !spell.HasFlag(SpellFlag::CHARGESxDAMAGE)) sheet.Add(CHARGES, spell.attacks);
    sheet.AddPositive(HEALING, spell.healTotal);
    // A spell that slows shows this in place of its damage: -0.4 becomes 40.
    if (spell.modSpeed < 0) {
        sheet.Add(SPEED_MODIFIER, -spell.modSpeed * 100);
    } else {
        // The interval goes with the damage only if there is at most one attack.
        const float interval = spell.attacks <= 1 ? spell.attackIntervalBase : 0;
        sheet.AddDamage(AttributeUtils::GetRangedDamageFieldType, TotalDamage(spell), interval);
    }
    sheet.AddPositive(TELEPORT_DISTANCE, spell.distance);
    sheet.AddPositive(DAMAGE_TAKEN_MULTIPLIER, spell.modDamageTaken * 100);
}

void AddSummonedUnit(AttributesBuilder& sheet, AttributesCollection& attributes, const SpellType& spell) {
    // A missing handler and a handler that creates no unit are treated alike: the sheet gets no
    // lines about a summon.
    const std::shared_ptr<const UnitType> unit = spell.handler ? spell.handler->CreateSummonUnitType(spell) : nullptr;
    if (!unit) return;
    sheet.AddPositive(SUMMON_COUNT, spell.attacks);
    // Writes into the same collection as the spell's builder. The collection tells attributes
    // apart by type and not by owner.
    AttributesBuilder summon(attributes, AttributeOwnerType::SUMMON);
    summon.Add(HEALTH, unit->health);
    summon.AddDamage(AttributeUtils::GetMeleeDamageFieldType, unit->GetAverageMeleeDamage());
    summon.AddDamage(AttributeUtils::GetRangedDamageFieldType, unit->GetAverageRangedDamage());
    sheet.AddPositive(ATTACK_RATE, unit->GetAttackRate());
}

}  // namespace

AttributesCollection SpellAttributesLoader::LoadAttributes(const Card& card) {
    const auto& spell = dynamic_cast<const SpellType&>(card.TypeObject());
    AttributesCollection attributes;
    AttributesBuilder sheet(attributes, AttributeOwnerType::SPELL);
    sheet.AddPositive(RADIUS, spell.radius);
    if (spell.HasFlag(SpellFlag::SUMMON)) {
        AddSummonedUnit(sheet, attributes, spell);
    } else {
        AddEffects(sheet, spell);
    }
    sheet.AddPositive(MANA, spell.mana);
    sheet.AddPositive(DURATION, spell.duration);
    sheet.Add(COOLDOWN, spell.cooldown);
    sheet.AddCastingCount(spell);
    sheet.AddCastingCost(spell);
    return attributes;
}

}  // namespace Qarn
