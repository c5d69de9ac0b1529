#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "combat/Damage.h"
#include "combat/HurtType.h"
#include "combat/SlugType.h"
#include "combat/units/CritSkillType.h"

namespace Qarn {

// A skill in place of a critical hit, and the two numbers that it takes.
struct CritSkill {
    CritSkillType type = CritSkillType::UNDEFINED;
    float parameter1 = 0, parameter2 = 0;
};

// An animation of a unit, and what happens while it plays. All delays are fractions of the animation's length.
struct UnitAction {
    static constexpr std::int32_t MAX_HIT_COUNT = 16;

    std::string animationName;
    float cooldown = 0;  // seconds from the start until the unit may attack again

    // --- Hits
    std::int32_t hitCount = 0;
    std::vector<float> hitDelay;  // when each of the hits lands, or its projectile leaves
    Damage damage, intervalDamage;
    Resistance pierce;
    HurtType hurt = HurtType::UNDEFINED;  // for a death action, the kind of hurt that it is for
    HurtType intervalHurt = HurtType::UNDEFINED;
    std::optional<SlugType> slugType;  // the action's own copy, whose blast can differ
    float strafe = 0;                  // above 0, the hits go to several targets that are no further apart
    CritSkill critSkill;
    float backstabDelay = -1;                 // when the unit appears behind its opponent; never if negative
    float drainLifeFactor = 0;                // share of the damage by which the unit heals
    Engine::Vec2 launchPoint{0, 0};           // where projectiles start, from the unit's position
    std::optional<Engine::Vec2> targetPoint;  // where they fly to, whoever the opponent is
    std::int32_t battleActionTag = 0;         // above 0, starts the actions of the level with this tag

    // --- Effects and sounds
    std::string effectName, effectOpponentName;  // played on the unit and on its opponent
    float effectDelay = 0, effectOpponentDelay = 0;
    std::int32_t soundVectorValue = -1;  // index of a sound of the unit type; -1 for none
    float sfxDelay = 0;
    float shadowFadeinBegin = -1, shadowFadeinDuration = 0;  // never if negative
    float shadowFadeoutBegin = -1, shadowFadeoutDuration = 0;

    // --- Dead bodies that fly through the air
    float hurlBegin = -1, hurlEnd = 0;  // never if negative
    float hurlDistanceBase = 0, hurlDistanceRandom = 0;
    float hurlHeightBase = 0, hurlHeightRandom = 0;
    std::int32_t hurlJumps = 0;

    UnitAction() = default;
    explicit UnitAction(std::string animationName) : animationName(std::move(animationName)) {}
    // Reads a row such as "action melee_attack swing hit_delay 0.4 damage 0 12 6 cooldown 1.1".
    explicit UnitAction(RowParams row);

    // Reads the values in a row, which begin at its fourth token. Other values stay.
    void Augment(RowParams row);
    // Interpolates the values that grow with a card's level. The factor can be greater than 1.
    void Lerp(const UnitAction& other, float factor);
};

}  // namespace Qarn
