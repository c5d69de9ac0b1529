/*
 * Fills the stat sheet of a tower card: first its range, then what its shots do, then its summons
 * and its price. Only the first slug is shown, and a tower without slugs has no lines for attacks.
 * Attributes with several numbers or tooltip texts go straight to the collection, the others
 * through a builder.
 */
#include "cards/attributes/TowerAttributesLoader.h"

#include <cmath>

#include "cards/Card.h"
#include "cards/attributes/AttributeUtils.h"
#include "cards/attributes/AttributesBuilder.h"
#include "combat/towers/TowerType.h"
#include "engine/base/Numbers.h"

namespace Qarn {

namespace {

using enum AttributeFieldType;

constexpr AttributeOwnerType OWNER = AttributeOwnerType::TOWER;

// Returns what a full battery adds to a shot. As it may be empty, this only raises the upper end of the damage.
Damage BatteryDamage(const TowerType& tower, const TowerSlugData& shot) {
    // The test of the reference capacity also prevents a division by zero below.
    if (!shot.doBatteryRateDamage || tower.batteryRefCapacity == 0) return {};
    // The bonus grows with the capacity: a rate damage of 20 in all, with a capacity of 150 and a
    // reference of 100, adds up to 30.
    return Damage::CreateRandomOnlyDamage(shot.batteryRateDamage + shot.batteryRateIdamage) *
           (tower.batteryCapacity / tower.batteryRefCapacity);
}

AttributeDescriptor RepetitiveDamage(const TowerSlugData& shot) {
    const float percent = shot.repetitiveDamageValue * 100;
    AttributeDescriptor attribute(OWNER, REPETITIVE_DAMAGE, percent);
    // The cap is a number of steps and not a percentage: a value of 0.15 with a cap of 4 gives 15
    // for each step and 60 at most. The tooltip names both.
    const float most = percent * static_cast<float>(shot.repetitiveDamageCap);
    constexpr int Digits = 7;  // more would show that 15 is stored as 15.000001
    attribute.tooltipTextParams = {Engine::ToText(percent, Digits), Engine::ToText(most, Digits)};
    return attribute;
}

}  // namespace

AttributesCollection TowerAttributesLoader::LoadAttributes(const Card& card) {
    const auto& tower = dynamic_cast<const TowerType&>(card.TypeObject());
    AttributesCollection attributes;
    AttributesBuilder sheet(attributes, OWNER);

    // A tower that can't hit what is close shows both ends of its range, so 1.5 and 6.8 become 1
    // and 6.
    if (tower.minRange > 0) {
        attributes.AddAttribute({OWNER, RANGE_INTERVAL, std::trunc(tower.minRange), std::trunc(tower.maxRange)});
    } else {
        sheet.AddPositive(RANGE, std::trunc(tower.maxRange));
    }
    if (!tower.slugs.empty()) {
        const TowerSlugData& shot = tower.slugs.front();
        const SlugType& slug = shot.type;
        sheet.Add(ATTACK_RATE, tower.reload);
        const Damage damage = slug.damage + slug.intervalDamage;
        // A slug without damage shows the mana that it generates instead. The battery only adds to
        // slugs that have damage of their own.
        if (Damage::IsDamageNone(damage)) {
            sheet.AddPositive(MANA_REGEN, slug.generateMana);
        } else {
            sheet.AddDamage(AttributeUtils::GetRangedDamageFieldType, damage + BatteryDamage(tower, shot));
        }
        if (tower.burstShots >= 2) sheet.Add(CHARGES, tower.burstShots);
        if (shot.doRepetitiveDamage) attributes.AddAttribute(RepetitiveDamage(shot));
        sheet.AddPositive(BLAST, std::trunc(slug.blast));
        // The slowdown and the freeze share modDuration, but each shows it under its own type.
        if (slug.speedModifier < 0) {
            sheet.Add(SPEED_MODIFIER, -slug.speedModifier * 100);
            sheet.AddPositive(SPEED_MODIFIER_DURATION, slug.modDuration);
        }
        if (slug.hasFreezeModifier) sheet.AddPositive(STUN_DURATION, slug.modDuration);
    }
    // There is no separate radius for this: the tower reveals units as far as it can shoot.
    if (tower.isRevealInvisible) sheet.Add(REVEAL_INVISIBLE_UNITS_RADIUS, std::trunc(tower.maxRange));
    sheet.AddPositive(MANA_STEAL, tower.manaBonusOnKill * 100);

    // This stands outside the block for slugs, since a tower can summon without having any.
    // Damage, duration and limit come from the tower, and only the health from the unit type.
    if (tower.summonUnitType) {
        AttributesBuilder summon(attributes, AttributeOwnerType::SUMMON);
        summon.AddDamage(AttributeUtils::GetMeleeDamageFieldType, tower.summonDamage);
        summon.AddPositive(HEALTH, tower.summonUnitType->health);
        summon.AddPositive(DURATION, tower.summonDuration);
        summon.AddPositive(SUMMON_COUNT, tower.summonLimit);
    }
    sheet.AddCastingCount(tower);
    sheet.AddCastingCost(tower);
    return attributes;
}

}  // namespace Qarn
