#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "audio/SoundVector.h"
#include "combat/Damage.h"
#include "combat/FactionMultipliers.h"
#include "combat/HurtType.h"
#include "engine/base/Color.h"
#include "levels/GroupLevelData.h"
#include "spells/FlareSetup.h"

namespace Qarn {

// A light beam: how wide it is, how long its end caps are, and how it comes and goes, in seconds.
struct BeamSetup {
    float width = 0, cap = 0, fadein = 0, linger = 0, fadeout = 0;
};
inline void ReadValue(RowReader& row, BeamSetup& beam) {
    for (float* value : {&beam.width, &beam.cap, &beam.fadein, &beam.linger, &beam.fadeout}) *value = row.Float();
}

// A kind of projectile (a slug): how it flies, what it does to whom it hits, and what it looks and sounds like. Read
// from a file of the folder "slug". Distances are in units of the map, times in seconds.
struct SlugType : IZothgridRowParser {
    // --- Flight
    float height = 0;        // of the arc
    float time = 0;          // of the flight; at least so long if there is a velocity
    float invVelocity = 0;   // seconds for a unit of the map; 0 for no velocity
    float distance = 0;      // for which the arc has its height; 0 for any
    bool isRotates = false;  // points where it flies
    bool isAimed = false;    // points at its target from the start
    bool isRevolves = false;
    float revolutionsPerSecond = 0;  // in degrees a second
    float rotationOffset = 0;        // clockwise degrees
    bool isFlop = false;             // mirrored
    bool isRelative = false;         // follows its target
    bool isTargetGround = false;     // lands at the target's feet

    // --- What a hit does
    Damage damage, intervalDamage;  // at once, and over time
    Resistance pierce;
    FactionMultipliers multipliers = FactionMultipliers::AssignOne();
    HurtType hurt = HurtType::RANGED, intervalHurt = HurtType::UNDEFINED;
    float blast = 0;                   // the radius of the explosion; 0 for none
    bool isBlastAttenuation = false;   // who is further away is hurt less
    float blastDamageLimitFactor = 5;  // how often the damage is dealt in all; 0 for no limit
    std::int32_t chainCount = 0;       // how many more units it jumps to
    float chainDistance = 0, chainAmplify = 0;
    float teleportBack = 0;  // how far a unit is thrown back on its path
    float generateMana = 0;
    std::optional<GroupLevelData> spawnGroup;  // units that come out of it

    // --- What a hit changes about a unit for a while. Tags let one change take the place of another.
    float modDuration = 0;            // 0 for no changes
    bool isModifierPreApply = false;  // before the damage is dealt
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
    float effectHitDuration = 0, effectHitUnitDuration = 0;
    // The effect on the unit is as short as the unit's resistance makes the slowness or the frost.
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
    SoundVector soundVector;  // 0 is heard at the launch, 1 at the hit

    void Parse(RowParams row) override;
    // Moves what grows with a card's level toward another type. The factor may lie beyond 1.
    void Lerp(const SlugType& other, float factor);

    // The type of a file, read once and shared. None, and a line in the log, if there is no such file.
    static const SlugType* Get(const std::string& fileName);
};

inline void ReadValue(RowReader& row, const SlugType*& slug) { slug = SlugType::Get(row.Text()); }

}  // namespace Qarn
