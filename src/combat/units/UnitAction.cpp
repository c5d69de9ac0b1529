/*
 * Turns the words of a data row into a UnitAction and blends two actions for card levels. The
 * constructor takes the action type and animation name, then passes the same row to Augment, which
 * looks up each further key in one shared table. Keys apply in row order, so a reader can depend
 * on what earlier keys have set.
 */
#include "combat/units/UnitAction.h"

#include "combat/LevelInterpolation.h"
#include "combat/units/UnitActionType.h"
#include "data/rowformat/RowKeywords.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

void ReadIntervalDamage(UnitAction& action, RowReader& row) {
    action.intervalDamage.interval = row.Float();
    ReadOneType(row, action.intervalDamage);
    CheckInterval(action.intervalDamage);
}

// An unknown name clears the slug type, so a later blast in the same row is rejected too.
void ReadSlugType(UnitAction& action, RowReader& row) {
    const SlugType* slug = SlugType::Get(row.Text());
    action.slugType = slug ? std::optional(*slug) : std::nullopt;
}

void ReadBlast(UnitAction& action, RowReader& row) {
    // The number is read before the check, so that a rejected blast still uses up its value and
    // the next word read is a key again.
    const float blast = row.Float();
    if (!action.slugType) return Logging::LogError("A blast needs a slugtype before it");
    action.slugType->blast = blast;
}

void ReadCritSkill(UnitAction& action, RowReader& row) {
    // A skill replaces the hits counted so far, which also lets CheckValues accept a ranged attack
    // that has a skill but no slug type.
    action.hitCount = 0;
    action.critSkill.type = CritSkillTypeUtils::GetSkillTypeForString(row.Word());
    action.critSkill.parameter1 = row.Float();
    action.critSkill.parameter2 = row.Float();
}

void ReadHitDelay(UnitAction& action, RowReader& row) {
    const float delay = row.Float();
    // With 16 hits stored, a 17th is logged and dropped, though its value has already been read.
    if (action.hitCount >= UnitAction::MAX_HIT_COUNT) return Logging::LogError("Too many hits in one action");
    action.hitDelay.push_back(delay);
    ++action.hitCount;
}

const RowKeywords<UnitAction>& Keywords() {
    using A = UnitAction;
    // Several fields after a key take their values in the listed order, so "effect" is followed by
    // the delay and then the name.
    static const RowKeywords<UnitAction> keywords = {
        {"damage", [](A& action, RowReader& row) { ReadOneType(row, action.damage); }},
        {"idamage", ReadIntervalDamage},
        {"hurt", &A::hurt},
        {"ihurt", &A::intervalHurt},
        {"slugtype", ReadSlugType},
        {"blast", ReadBlast},
        {"pierce", [](A& action, RowReader& row) { ReadOneTypeInPercent(row, action.pierce); }},
        {"strafe", &A::strafe},
        {"critskill", ReadCritSkill},
        {"effect", &A::effectDelay, &A::effectName},
        {"effect_opponent", &A::effectOpponentDelay, &A::effectOpponentName},
        {"backstab_delay", &A::backstabDelay},
        {"launchpt", &A::launchPoint},
        {"targetpt", [](A& action, RowReader& row) { action.targetPoint = row.Vector2(); }},
        {"hit_delay", ReadHitDelay},
        {"cooldown", &A::cooldown},
        {"drain_life", &A::drainLifeFactor},
        {"run_level_action", &A::battleActionTag},
        {"hurl", &A::hurlBegin, &A::hurlEnd, &A::hurlDistanceBase, &A::hurlDistanceRandom, &A::hurlHeightBase,
         &A::hurlHeightRandom, &A::hurlJumps},
        {"sfx_delay", &A::sfxDelay},
        {"svec", &A::soundVectorValue},
        {"shadow_fadein", &A::shadowFadeinBegin, &A::shadowFadeinDuration},
        {"shadow_fadeout", &A::shadowFadeoutBegin, &A::shadowFadeoutDuration},
    };
    return keywords;
}

HurtType DefaultHurt(std::optional<UnitActionType> type) {
    switch (type.value_or(UnitActionType::NONE)) {
        case UnitActionType::MELEE_ATTACK:
        case UnitActionType::CRITICAL_MELEE_ATTACK:
            return HurtType::MELEE;
        case UnitActionType::RANGED_ATTACK:
        case UnitActionType::CRITICAL_RANGED_ATTACK:
            return HurtType::RANGED;
        default:
            return HurtType::UNDEFINED;
    }
}

}  // namespace

UnitAction::UnitAction(RowParams row) {
    RowReader words(row);
    // The default goes in before Augment runs, so that a "hurt" key in the row can override it.
    hurt = DefaultHurt(UnitActionTypeUtils::GetTypeForString(words.Word()));
    animationName = words.Text();
    Augment(row);
}

void UnitAction::Augment(RowParams row) {
    constexpr int AUGMENT_START_INDEX = 3;
    RowReader words(row, AUGMENT_START_INDEX);
    while (words.HasMore()) {
        // Fetching the unknown key for the message also steps past it, which keeps the loop
        // moving.
        if (!Keywords().Read(*this, words)) Logging::LogErrorFormat("Not supported unit action key {0}", words.Word());
    }
}

void UnitAction::Lerp(const UnitAction& other, float factor) {
    using A = UnitAction;
    LerpFields<&A::cooldown, &A::damage, &A::intervalDamage>(*this, other, factor);
    // The blast is blended only where both actions have a slug type; otherwise this action keeps
    // its own.
    if (slugType && other.slugType) LerpFields<&SlugType::blast>(*slugType, *other.slugType, factor);
}

}  // namespace Qarn
