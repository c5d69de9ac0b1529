/*
 * Fills the stat sheet of an avatar from the fields of its unit type. The builder writes into the
 * collection that is returned, so the order of the calls is the order of the lines.
 */
#include "cards/attributes/AvatarAttributesLoader.h"

#include "cards/attributes/AttributeUtils.h"
#include "cards/attributes/AttributesBuilder.h"
#include "combat/units/UnitType.h"

namespace Qarn {

AttributesCollection AvatarAttributesLoader::LoadAttributes(const UnitType& avatar) {
    using enum AttributeFieldType;
    AttributesCollection attributes;
    AttributesBuilder sheet(attributes, AttributeOwnerType::AVATAR);
    sheet.Add(HEALTH, avatar.health);
    sheet.AddPositiveOrNegative(REGENERATION, HEALTH_DRAIN, avatar.regenerationRate);
    sheet.AddPositive(MANA_REGEN, avatar.generateMana);
    // Passing a function leaves the choice of the field type to the builder.
    sheet.AddDamage(AttributeUtils::GetMeleeDamageFieldType, avatar.GetAverageMeleeDamage());
    sheet.AddDamage(AttributeUtils::GetRangedDamageFieldType, avatar.GetAverageRangedDamage());
    sheet.AddResistances(avatar.resist);
    sheet.Add(MOVEMENT_SPEED, avatar.velocity);
    return attributes;
}

}  // namespace Qarn
