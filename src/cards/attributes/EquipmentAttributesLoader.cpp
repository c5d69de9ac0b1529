/*
 * Fills the stat sheet of an equipment card from its type. Health, regeneration and speed can help
 * or harm the avatar, so each of them has one field type for a gain and another for a loss.
 * Fractions are turned into percent on the way.
 */
#include "cards/attributes/EquipmentAttributesLoader.h"

#include <algorithm>

#include "cards/Card.h"
#include "cards/attributes/AttributeUtils.h"
#include "cards/attributes/AttributesBuilder.h"
#include "cards/equipment/EquipmentType.h"

namespace Qarn {

namespace {

using enum AttributeFieldType;

constexpr const char* ACTION_ATK1_UNARMED_TEXT = "atk1_unarmed";  // the avatar's plain attack

}  // namespace

AttributesCollection EquipmentAttributesLoader::LoadAttributes(const Card& card) {
    // The cast of a reference throws std::bad_cast if the card is of another kind.
    const auto& equipment = dynamic_cast<const EquipmentType&>(card.TypeObject());
    AttributesCollection attributes;
    AttributesBuilder sheet(attributes, AttributeOwnerType::EQUIPMENT);
    sheet.AddDamage(AttributeUtils::GetMeleeDamageFieldType, equipment.damage + equipment.intervalDamage);
    sheet.AddPositiveOrNegative(HEALTH_BOOST, HEALTH_PENALTY, equipment.health);
    sheet.AddPositiveOrNegative(REGENERATION, HEALTH_DRAIN, equipment.regenerate);
    sheet.AddPositiveOrNegative(MOVEMENT_BOOST, MOVEMENT_PENALTY, equipment.velocity);

    const auto& substitutes = equipment.unitActionSubstitutes;
    // Equipment sets an attack rate only by replacing the plain attack. The first substitute for
    // it counts, and without one the sheet has no attack rate.
    const auto attack = std::ranges::find(substitutes, ACTION_ATK1_UNARMED_TEXT,
                                          &FuseEvolveEquipmentTypeUnitActionSubstitute::animation);
    if (attack != substitutes.end()) sheet.Add(ATTACK_RATE, attack->cooldown);

    sheet.AddResistances(equipment.resistance);
    sheet.AddPositive(EVASION, equipment.evasion * 100);
    sheet.AddPositive(MANA_REGEN, equipment.generateMana);
    // An aura that slows has a negative value, so the sign is turned: -0.25 becomes 25.
    if (equipment.auraHasModSpeed) sheet.AddPositive(AURA_MOD_SPEED, -equipment.auraModSpeed * 100);
    sheet.AddPositive(REVEAL_INVISIBLE_UNITS_RADIUS, equipment.revealInvisibleRadius);
    return attributes;
}

}  // namespace Qarn
