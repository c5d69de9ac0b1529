#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <vector>

#include "cards/CommonCardTypeData.h"
#include "cards/EquipmentSlot.h"
#include "combat/Allegiance.h"
#include "combat/Damage.h"
#include "combat/FactionMultipliers.h"
#include "combat/HurtType.h"

namespace Qarn {

// Another way to do an attack: a sword lets the avatar stab instead of swing. It replaces values of all the avatar's
// actions that play the given animation.
struct FuseEvolveEquipmentTypeUnitActionSubstitute final : IZothgridRowParser {
    std::string animation;
    std::string animationSubstitute;
    std::int32_t soundVectorValue = -1;
    HurtType hurt = HurtType::UNDEFINED, intervalHurt = HurtType::UNDEFINED;  // UNDEFINED keeps those of the action
    float cooldown = 0;
    float sfxDelay = 0;
    std::vector<float> hitDelay;  // for each hit; further hits keep theirs

    void Parse(RowParams row) override;
};

// The stats of a piece of equipment: what it adds to those of the avatar who wears it.
struct EquipmentType final : ICardTypeObject, IZothgridRowParser {
    CommonCardTypeData commonCardTypeData;
    EquipmentSlot slot = EquipmentSlot::HELMET;
    std::vector<std::string> cmaps;  // character maps that show it on the avatar
    std::vector<FuseEvolveEquipmentTypeUnitActionSubstitute> unitActionSubstitutes;

    float health = 0;
    float regenerate = 0;    // health per second
    float generateMana = 0;  // per second
    float velocity = 0;
    float evasion = 0;  // the chance that a hit misses
    Resistance resistance;
    float revealInvisibleRadius = 0;
    // The square of the distance from which on the avatar teleports. The smallest one of all equipment counts.
    float sqRelocateTeleportThreshold = std::numeric_limits<float>::max();

    // --- Added to each attack
    Damage damage, intervalDamage;
    Resistance pierce;
    FactionMultipliers factionMultipliers;  // 0.2 for 20% more damage

    // --- Aura, which replaces that of other equipment
    bool aura = false;
    float range = 0;  // becomes the range of the avatar
    float auraInterval = 0, auraRadius = 0;
    Allegiance auraTargetAllegiance = Allegiance::ENEMY;
    bool auraHasMod = false;
    float auraModDuration = 0;
    bool auraHasModSpeed = false;
    float auraModSpeed = 0;
    std::string auraUnitEffectName;
    float auraUnitEffectDuration = 0;

    const CommonCardTypeData& CommonData() const override { return commonCardTypeData; }

    void Parse(RowParams row) override;
    // Interpolates the values that grow with the card's level. The factor can be greater than 1.
    void Lerp(const EquipmentType& other, float factor);
    void ApplyDuplicateBonuses(std::int32_t duplicates);
    // Whether the rows that were read last belong to a substitute that hasn't ended yet.
    bool IsSubstituteOpen() const { return isSubstituteOpen_; }

    // Returns the stats of a card. Throws if one of its files is missing.
    static EquipmentType FuseEvolveLoad(const std::string& baseName, std::int32_t rarity, std::int32_t rank,
                                        std::int32_t level, std::int32_t duplicates);

private:
    bool isSubstituteOpen_ = false;
};

}  // namespace Qarn
