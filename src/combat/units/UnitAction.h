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

// An animation of a unit, and what happens while it plays. Moments ("delays") are fractions of its length: 0.5 is
// halfway.
struct UnitAction {
    static constexpr std::int32_t MAX_HIT_COUNT = 16;

    std::string animationName;
    float cooldown = 0;  // seconds from the start until the unit may attack again

    // --- Hits
    std::int32_t hitCount = 0;
    std::vector<float> hitDelay;  // when each hit lands, or its projectile leaves
    Damage damage, intervalDamage;
    Resistance pierce;
    HurtType hurt = HurtType::UNDEFINED;  // of a death: the kind of wound that it is for
    HurtType intervalHurt = HurtType::UNDEFINED;
    std::optional<SlugType> slugType;  // the projectile, whose blast can be the action's own
    float strafe = 0;                  // above 0, the hits of a ranged attack are spread over several targets
    CritSkill critSkill;
    float backstabDelay = -1;                 // when the unit stabs from behind; below 0 for never
    float drainLifeFactor = 0;                // the share of the damage that heals the unit
    Engine::Vec2 launchPoint{0, 0};           // where projectiles leave the unit
    std::optional<Engine::Vec2> targetPoint;  // aimed at in place of the opponent
    std::int32_t battleActionTag = 0;         // above 0, runs the level's actions with this tag

    // --- Effects and sounds
    std::string effectName, effectOpponentName;  // on the unit, and on whom it fights
    float effectDelay = 0, effectOpponentDelay = 0;
    std::int32_t soundVectorValue = -1;  // one of the unit type's sounds; -1 for none
    float sfxDelay = 0;
    float shadowFadeinBegin = -1, shadowFadeinDuration = 0;  // below 0 for never
    float shadowFadeoutBegin = -1, shadowFadeoutDuration = 0;

    // --- A death that hurls the body through the air
    float hurlBegin = -1, hurlEnd = 0;  // below 0 for never
    float hurlDistanceBase = 0, hurlDistanceRandom = 0;
    float hurlHeightBase = 0, hurlHeightRandom = 0;
    std::int32_t hurlJumps = 0;

    UnitAction() = default;
    explicit UnitAction(std::string animationName) : animationName(std::move(animationName)) {}
    // "action melee_attack swing hit_delay 0.4 damage 0 12 6 cooldown 1.1"
    explicit UnitAction(RowParams row);

    // Sets what the row names behind its third word, and keeps the rest.
    void Augment(RowParams row);
    // Moves what grows with a card's level toward another action. The factor may lie beyond 1.
    void Lerp(const UnitAction& other, float factor);
};

}  // namespace Qarn
