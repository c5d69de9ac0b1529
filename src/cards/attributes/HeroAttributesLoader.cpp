/*
 * Fills the stat sheet of a hero card from its unit type. Melee and ranged values get their lines
 * only if the hero deals such damage, while auras, critical hits and stuns each have a condition
 * of their own. The critical chance can carry several values, so it goes straight to the
 * collection; the builder writes the rest into the same one.
 */
#include "cards/attributes/HeroAttributesLoader.h"

#include <algorithm>
#include <cmath>

#include "cards/Card.h"
#include "cards/attributes/AttributeUtils.h"
#include "cards/attributes/AttributesBuilder.h"
#include "combat/units/UnitType.h"

namespace Qarn {

namespace {

using enum AttributeFieldType;

constexpr AttributeOwnerType OWNER = AttributeOwnerType::HERO;

AttributeDescriptor CriticalChance(const UnitType& hero) {
    // A tie counts as melee, since the comparison is strict. The action and the damage below must
    // follow the same choice.
    const bool isRanged = hero.meleeCriticalChance < hero.rangedCriticalChance;
    const float chance = std::max(hero.meleeCriticalChance, hero.rangedCriticalChance) * 100;
    const UnitAction* attack =
        hero.GetAction(isRanged ? UnitActionType::CRITICAL_RANGED_ATTACK : UnitActionType::CRITICAL_MELEE_ATTACK, 0);
    // Without a crit skill or a matching action there is only the chance to show. This also keeps
    // the lines below from reading a null action.
    if (!hero.hasCritSkill || !attack) return {OWNER, CRITICAL_CHANCE, chance};
    const Damage damage = isRanged ? hero.GetAverageCriticalRangedDamage() : hero.GetAverageCriticalMeleeDamage();
    return {OWNER, CRITICAL_CHANCE, chance, damage, attack->critSkill.parameter1, attack->critSkill.parameter2};
}

void AddAura(AttributesBuilder& sheet, const UnitType& hero) {
    // Healing and damage are divided by the interval, so they need one above 0: 50 points with an
    // interval of 2 show 25.
    const bool hasPulses = hero.auraInterval > 0;
    if (hero.auraHasHeal && hasPulses) sheet.Add(AURA_HEAL, hero.auraHealPointsTotal / hero.auraInterval);
    if (hero.auraHasIntervalDamage && hasPulses) {
        sheet.AddDamage(AttributeUtils::GetAuraDamageFieldType, hero.auraIntervalDamage / hero.auraInterval);
    }
    // The change of speed doesn't depend on pulses. Its sign is turned, so -0.3 becomes 30.
    if (hero.auraHasModSpeed) sheet.AddPositive(AURA_MOD_SPEED, -hero.auraModSpeed * 100);
}

}  // namespace

AttributesCollection HeroAttributesLoader::LoadAttributes(const Card& card) {
    const auto& hero = dynamic_cast<const UnitType&>(card.TypeObject());
    AttributesCollection attributes;
    AttributesBuilder sheet(attributes, OWNER);
    sheet.Add(HEALTH, hero.health);
    sheet.AddCastingCost(hero);
    sheet.AddPositive(MANA_REGEN, hero.generateMana);

    const Damage melee = hero.GetAverageMeleeDamage(), ranged = hero.GetAverageRangedDamage();
    if (!Damage::IsDamageNone(melee)) {
        sheet.AddDamage(AttributeUtils::GetMeleeDamageFieldType, melee);
        sheet.AddPositive(BLAST, hero.GetBlastRadiusForSlug(UnitActionType::MELEE_ATTACK));
    }
    if (!Damage::IsDamageNone(ranged)) {
        sheet.AddDamage(AttributeUtils::GetRangedDamageFieldType, ranged);
        sheet.AddPositive(RANGE, hero.range);
        sheet.AddPositive(BLAST, hero.GetBlastRadiusForSlug(UnitActionType::RANGED_ATTACK));
    }
    sheet.Add(ATTACK_RATE, hero.reload);
    sheet.Add(MOVEMENT_SPEED, hero.velocity);
    sheet.AddResistances(hero.resist);
    sheet.AddPositiveOrNegative(REGENERATION, HEALTH_DRAIN, hero.regenerationRate);

    if (hero.auraHasModDamage) sheet.AddDamage(AURA_MOD_DAMAGE, hero.auraModDamage);
    sheet.AddPositive(MANA_STEAL, hero.manaBonusOnKill * 100);
    AddAura(sheet, hero);
    // Checked here because CriticalChance returns a descriptor even for a chance of 0.
    if (std::max(hero.meleeCriticalChance, hero.rangedCriticalChance) > 0) {
        attributes.AddAttribute(CriticalChance(hero));
    }
    const UnitAction* shot = hero.GetAction(UnitActionType::RANGED_ATTACK, 0);
    // The action and its slug type can both be null, so they are tested before the freeze flag is
    // read.
    if (hero.isStunner && shot && shot->slugType && shot->slugType->hasFreezeModifier) {
        sheet.AddPositive(STUN_DURATION, shot->slugType->modDuration);
    }
    // Drops the fraction instead of rounding: 3.7 becomes 3.
    sheet.AddPositive(REVEAL_INVISIBLE_UNITS_RADIUS, std::trunc(hero.revealInvisibleRadius));
    return attributes;
}

}  // namespace Qarn
