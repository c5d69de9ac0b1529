#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "audio/SoundVector.h"
#include "combat/Damage.h"
#include "combat/FactionMultipliers.h"
#include "combat/HurtType.h"
#include "data/rowformat/RowReader.h"
#include "engine/base/Color.h"
#include "levels/GroupLevelData.h"
#include "spells/FlareSetup.h"

namespace Qarn {

// A light beam: its width, the length of its end caps, and the seconds for which it fades in, stays and fades out.
struct BeamSetup {
    float width = 0, cap = 0, fadein = 0, linger = 0, fadeout = 0;
};
inline void ReadValue(RowReader& row, BeamSetup& beam) {
    for (float* value : {&beam.width, &beam.cap, &beam.fadein, &beam.linger, &beam.fadeout}) *value = row.Float();
}

// A type of projectile, also called slug: how it flies, what its hits do, and how it looks and sounds. Each type has a
// file in the folder "slug". Distances are in map units, times in seconds.
struct SlugType : IZothgridRowParser {
    // --- Flight
    float height = 0;        // height of the arc; with a velocity, for each second of the flight
    float time = 0;          // length of the flight; with a velocity, the shortest
    float invVelocity = 0;   // seconds per map unit; 0 if the file has no velocity
    float distance = 0;      // the height is for this distance, and proportional for others; 0 if it is for all
    bool isRotates = false;  // turns with the direction of flight
    bool isAimed = false;    // points at the target when it is launched
    bool isRevolves = false;
    float revolutionsPerSecond = 0;  // degrees per second, despite the name
    float rotationOffset = 0;        // clockwise degrees
    bool isFlop = false;             // mirrored
    bool isRelative = false;         // follows the target
    bool isTargetGround = false;     // lands on the ground below the target

    // --- What a hit does
    Damage damage, intervalDamage;  // the second is damage over time
    Resistance pierce;
    FactionMultipliers multipliers = FactionMultipliers::AssignOne();
    HurtType hurt = HurtType::RANGED, intervalHurt = HurtType::UNDEFINED;
    float blast = 0;                   // radius of the explosion; 0 for none
    bool isBlastAttenuation = false;   // the damage falls with the distance
    float blastDamageLimitFactor = 5;  // all units together take at most this times the damage; 0 for no limit
    std::int32_t chainCount = 0;       // how many more units it leaps to
    float chainDistance = 0;           // longest leap
    float chainAmplify = 0;            // factor for the damage after each leap
    float teleportBack = 0;            // how far units are thrown back on their path
    float generateMana = 0;
    std::optional<GroupLevelData> spawnGroup;  // units that appear where it lands

    // --- Temporary changes to a unit that is hit. A change with a tag replaces an earlier one with the same tag.
    float modDuration = 0;            // 0 for no changes
    bool isModifierPreApply = false;  // the changes take effect before the damage
    bool hasFreezeModifier = false;
    float speedModifier = 0;
    Damage damageModifier, intervalDamageModifier;
    Resistance resistModifier;
    FactionMultipliers multipliersModifier;
    std::int32_t modFreezeTag = 0, modSpeedTag = 0, modDamageTag = 0, modIdamageTag = 0, modResistTag = 0,
                 modMultipliersTag = 0, modDominateTag = 0;

    // --- Looks and sounds. Names are empty where there is nothing to show.
    std::string spriteName;
    Engine::Vec2 spriteAnchor{0, 0};
    std::string scmlPath, wendleEntityName, wendleFlyAnimationName;
    bool wendleNormalizeTime = false;
    std::string launchEffectName, hitEffectName, unitHitEffectName, remainsEffectName;
    std::string aimEffectName;  // where it will land, for as long as it flies
    float effectHitDuration = 0, effectHitUnitDuration = 0;
    // The effect on the unit is shortened by the unit's resistance to being slowed or frozen.
    bool hasUnitHitEffectResistSlowDuration = false, hasUnitHitEffectResistFreezeDuration = false;
    bool hasFlash = false;
    bool hasGlow = false;
    float glowScale = 0;
    Engine::Color32 glowColor{0, 0, 0, 0};
    FlareSetup flareSetup;
    bool isLightningBolt = false;
    std::string lightningBoltSpriteFrameName;
    bool isDeathray = false, isMoonray = false;
    BeamSetup deathray, moonray;
    SoundVector soundVector;  // 0 plays at the launch, 1 at the hit

    void Parse(RowParams row) override;
    // Interpolates the values that grow with a card's level. The factor can be greater than 1.
    void Lerp(const SlugType& other, float factor);

    // Returns the type of a file, which is read once and shared. Logs an error and returns null if there is none.
    static const SlugType* Get(const std::string& fileName);
};

inline void ReadValue(RowReader& row, const SlugType*& slug) { slug = SlugType::Get(row.Text()); }

}  // namespace Qarn
