/*
 * Builds the avatar's unit type from a plain one in steps whose order matters. The level's damage
 * is added, but its health and respawn time are assigned, so equipment must come afterwards or its
 * health would be lost. Each item then adds its stats, swaps animations and may bring an aura.
 */
#include <algorithm>

#include "cards/Card.h"
#include "cards/avatar/AvatarUtils.h"
#include "cards/equipment/EquipmentType.h"
#include "combat/units/UnitType.h"

// Adds the effects of level and equipment to the avatar's unit type.
namespace Qarn {

UnitType UnitType::CreateAvatarUnit(std::int32_t avatarLevel, const EquipmentSetup& equipment) {
    UnitType avatar = CreateUnaugmentedAvatarUnitType();
    const Damage damage = AvatarUtils::GetDamage(avatarLevel);
    avatar.AddDamage(damage, UnitActionType::MELEE_ATTACK);
    avatar.AddDamage(damage, UnitActionType::RANGED_ATTACK);
    avatar.health = static_cast<float>(AvatarUtils::GetHealth(avatarLevel));
    avatar.respawn = static_cast<float>(AvatarUtils::GetRespawn(avatarLevel));
    for (const auto& [slot, card] : equipment) {
        if (const EquipmentType* stats = card->GetEquipmentType()) avatar.AddEquipment(*stats);
    }
    // Copied after the loop to include the equipment: 100 from the level and 20 from an item let
    // the avatar start with 120.
    avatar.spawnHealth = avatar.health;
    return avatar;
}

void UnitType::AddEquipment(const EquipmentType& equipment) {
    basicMapping.insert(basicMapping.end(), equipment.cmaps.begin(), equipment.cmaps.end());
    health += equipment.health;
    regenerationRate += equipment.regenerate;
    generateMana += equipment.generateMana;
    velocity += equipment.velocity;
    evasion += equipment.evasion;
    resist = resist + equipment.resistance;
    revealInvisibleRadius += equipment.revealInvisibleRadius;
    // The smallest threshold wins, whatever the order of the items.
    sqRelocateTeleportThreshold = std::min(sqRelocateTeleportThreshold, equipment.sqRelocateTeleportThreshold);

    using enum UnitActionType;
    // Teleport attacks get the damage of equipment, although the level adds none to them.
    for (const UnitActionType attack : {MELEE_ATTACK, RANGED_ATTACK, TELEPORT_ATTACK}) {
        AddDamage(equipment.damage, attack);
        AddIntervalDamage(equipment.intervalDamage, attack);
    }
    AddPierce(equipment.pierce);
    factionMultipliers = factionMultipliers + equipment.factionMultipliers;
    for (const auto& substitute : equipment.unitActionSubstitutes) UnitActionSubstitute(substitute);

    // An item without an aura must stop here, or its values would overwrite the aura of an earlier
    // item. Among several auras the last one replaces most values, but the speed changes add up.
    if (!equipment.aura) return;
    aura = true;
    // A range of 0 keeps the one that the avatar has.
    if (equipment.range > 0) range = equipment.range;
    auraInterval = equipment.auraInterval;
    auraRadius = equipment.auraRadius;
    auraTargetAllegiance = equipment.auraTargetAllegiance;
    auraHasMod = equipment.auraHasMod;
    auraModDuration = equipment.auraModDuration;
    auraHasModSpeed |= equipment.auraHasModSpeed;
    auraModSpeed += equipment.auraModSpeed;
    auraUnitEffectName = equipment.auraUnitEffectName;
    auraUnitEffectDuration = equipment.auraUnitEffectDuration;
}

void UnitType::UnitActionSubstitute(const FuseEvolveEquipmentTypeUnitActionSubstitute& substitute) {
    for (auto& [type, variations] : actions) {
        for (UnitAction& action : variations) {
            // Compares the current name, so a later substitute can match an animation that an
            // earlier one put in.
            if (action.animationName != substitute.animation) continue;
            action.animationName = substitute.animationSubstitute;
            action.soundVectorValue = substitute.soundVectorValue;
            action.cooldown = substitute.cooldown;
            action.sfxDelay = substitute.sfxDelay;
            // Copies no more delays than both lists hold. With 2 new delays for 3 hits, the third
            // hit keeps its old one.
            std::copy_n(substitute.hitDelay.begin(), std::min(substitute.hitDelay.size(), action.hitDelay.size()),
                        action.hitDelay.begin());
            // UNDEFINED means that the action keeps its own type.
            if (substitute.hurt != HurtType::UNDEFINED) action.hurt = substitute.hurt;
            if (substitute.intervalHurt != HurtType::UNDEFINED) action.intervalHurt = substitute.intervalHurt;
        }
    }
}

}  // namespace Qarn
