/*
 * Loads unit types, repairs them and answers questions about their actions and stats. Bestiary
 * types are parsed once per key into a shared cache, while hero cards are read anew by rarity,
 * rank and level and returned by value. Both paths run CheckValues on parsed data and then
 * PostprocessParse; cards get their duplicate bonuses last. Lookups of actions go through
 * Variations, which turns to the fallbacks taken from a skeleton when the files define no action
 * of that type.
 */
#include "combat/units/UnitType.h"

#include "cards/FuseEvolveCardType.h"
#include "combat/LevelInterpolation.h"
#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "engine/animation/ScmlProject.h"
#include "framework/Logging.h"
#include "framework/Singleton.h"
#include "shell/GameManager.h"
#include "spells/effects/EffectManager.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// GetBestiaryUnitType hands out pointers into this map, so an entry must stay in place as long as
// anyone uses it.
struct BestiaryUnitTypeCache : Brimwick::Singleton<BestiaryUnitTypeCache> {
    Engine::OrderedMap<std::string, UnitType> types;  // by file
};

// Reports values that a battle needs and the unit's files lack. Abilities that can't work without them are switched
// off.
void CheckValues(UnitType& unit) {
    const auto report = [&](const char* missing) {
        Logging::LogErrorFormat("Unit type {0} has no {1}", unit.name, missing);
    };
    // Does nothing for an ability that is already off, so a bombard that lacks both its slug type
    // and its reload is reported once, for the slug type.
    const auto require = [&](bool& ability, bool hasValue, const char* missing) {
        if (!ability || hasValue) return;
        ability = false;
        report(missing);
    };
    if (unit.velocity <= 0 && !unit.immobile) report("velocity");
    require(unit.aura, unit.auraInterval > 0, "aura_interval");
    require(unit.auraHasIntervalDamage, unit.auraIntervalDamage.interval > 0, "interval of its aura_idamage");
    require(unit.hasBombard, unit.bombardSlugType, "bombard_slugtype");
    require(unit.hasBombard, unit.bombardReload > 0, "bombard_reload");
    require(unit.doesFreezeCards, unit.freezeCardsReload > 0, "freeze_cards_reload");
    require(unit.doesDisableTowers, unit.disableTowersReload > 0, "reload after disable_towers");
    if (!unit.bomberSlug) unit.isActiveBomber = unit.isPassiveBomber = false;  // already reported with its row
    if (unit.summonMinionsData && unit.summonMinionsData->reload <= 0) {
        unit.summonMinionsData.reset();
        report("reload after summon_minions");
    }
    // Without a cooldown, these would begin anew in each frame.
    const auto hasCooldown = [&](UnitActionType type) {
        const UnitAction* action = unit.GetAction(type, 0);
        // A missing action passes, so the ability then stays on; only an action that exists
        // without a positive cooldown fails.
        return !action || action->cooldown > 0;
    };
    require(unit.specialAttack, hasCooldown(UnitActionType::SPECIAL_ATTACK), "cooldown in its special_attack");
    require(unit.buff, hasCooldown(UnitActionType::BUFF), "cooldown in its buff");
    // The predicate reports as well as selects. That works because erase_if calls it exactly once
    // per element.
    std::erase_if(unit.specialActions, [&](const UnitAction& action) {
        if (action.cooldown <= 0) report("cooldown in a special_action");
        return action.cooldown <= 0;
    });
    for (const UnitActionType type : {UnitActionType::RANGED_ATTACK, UnitActionType::CRITICAL_RANGED_ATTACK}) {
        unit.ModifyActions(type, [&](UnitAction& attack) {
            // Attacks without hits launch nothing and need no slug type, as with a "critskill"
            // row, which sets the count to 0. For the others the count is set to 0 here, so that
            // no hit is left that would need the projectile.
            if (attack.slugType || attack.hitCount == 0) return;
            attack.hitCount = 0;
            report("slugtype in a ranged attack");
        });
    }
}

struct FuseEvolveUnitType : FuseEvolveCardType<UnitType> {
    FuseEvolveUnitType(const std::string& name, std::int32_t rarity, std::int32_t rank)
        : FuseEvolveCardType(CardGroup::UNIT, name, rarity, rank) {
        // The names have to be set before CheckValues, which puts the name into its messages.
        min_.name = FuseEvolvePaths::FuseEvolveFilenameMin(name, rarity, rank);
        max_.name = FuseEvolvePaths::FuseEvolveFilenameMax(name, rarity, rank);
        CheckValues(min_);
    }
};

const UnitAction* PickAction(const std::vector<UnitAction>& variations, Engine::Random& random) {
    return variations.empty() ? nullptr : &variations[random.Next(static_cast<std::int32_t>(variations.size()))];
}

Damage MeleeDamage(const UnitAction* attack) { return attack ? attack->damage + attack->intervalDamage : Damage(); }

// Adds up to four parts: direct and interval damage of the projectile, then the same two of the
// action itself. Without a slug type only the action's own parts count.
Damage RangedDamage(const UnitAction* attack) {
    if (!attack) return {};
    const Damage slug = attack->slugType ? attack->slugType->damage + attack->slugType->intervalDamage : Damage();
    return slug + attack->damage + attack->intervalDamage;
}

}  // namespace

UnitType::UnitType() {
    versusAIHints.aiFlags = static_cast<std::uint32_t>(VersusAIMask::LAST_RESORT);
    versusAIHints.lastResortAffinity = 1;
}

const UnitType* UnitType::GetBestiaryUnitType(const std::string& key) {
    auto& types = BestiaryUnitTypeCache::Instance().types;
    if (const UnitType* known = types.Find(key)) return known;
    if (!ResourcesCache::HasTextAsset(key)) {
        Logging::LogErrorFormat("No bestiary unit data found in resources cache, key: {0}", key);
        // The failure isn't cached, so every further request for this key looks again and logs
        // again.
        return nullptr;
    }
    UnitType type;
    type.name = type.reportType = key;
    ZothgridFileLoader::ParseFromResourcesCache(key, type);
    // Runs before the type is stored, so that users of the cache see only the corrected abilities.
    CheckValues(type);
    type.PostprocessParse();
    return &types.Add(key, std::move(type));
}

bool UnitType::HasBestiaryUnitType(const std::string& key) {
    // Asks the cache first and never parses, so a true result doesn't mean that the type is loaded
    // yet.
    return BestiaryUnitTypeCache::Instance().types.Contains(key) || ResourcesCache::HasTextAsset(key);
}

UnitType UnitType::FuseEvolveLoad(const std::string& file, std::int32_t rarity, std::int32_t rank, std::int32_t level,
                                  std::int32_t duplicates) {
    UnitType type = ReadCardStats<FuseEvolveUnitType>(file, rarity, rank, level);
    type.PostprocessParse();
    // Bonuses come after the stats for the level are known, so percentages apply to the card's
    // actual values and aren't interpolated themselves.
    type.ApplyDuplicateBonuses(duplicates);
    return type;
}

UnitType UnitType::CreateUnaugmentedAvatarUnitType() {
    constexpr const char* AVATAR_DATA_KEY = "avatar/avatar";
    const UnitType* avatar = GetBestiaryUnitType(AVATAR_DATA_KEY);
    // Returns a copy, which the caller can change without altering the shared cached type. If the
    // file is missing, the result is a default UnitType.
    return avatar ? *avatar : UnitType();
}

// Fields that aren't listed, among them all switches, reloads and ranges, keep the values of this
// type. Death actions and special actions aren't blended either.
void UnitType::Lerp(const UnitType& other, float factor) {
    using U = UnitType;
    LerpFields<&U::velocity, &U::health, &U::fakeHealth, &U::spawnHealth, &U::regenerationRate, &U::resist,
               &U::meleeCriticalChance, &U::rangedCriticalChance, &U::auraHealPoints, &U::auraHealPointsTotal,
               &U::auraModDamage, &U::auraModSpeed, &U::manaBonusOnKill, &U::auraIntervalDamage, &U::generateMana>(
        *this, other, factor);
    commonCardTypeData.Lerp(other.commonCardTypeData, factor);
    for (auto& [type, variations] : actions) {
        // Action types that only one side has are left alone: this type keeps its own and takes
        // none from the other.
        if (const auto* others = other.actions.Find(type)) LerpItems(variations, *others, factor);
    }
}

void UnitType::PostprocessParse() {
    // Must run once per type, since each call shifts the points again: with an x offset of 5, a
    // center at x 10 moves to 15, and a second call would make it 20.
    center += offset;
    touchPt += offset;
    const EffectManager* effects = GameManager::Instance() ? GameManager::Instance()->EffectManager() : nullptr;
    // Without a game manager or effect manager the names can't be checked, so they stay as they
    // were read.
    if (!effects) return;
    if (!effects->HasEffectData(scorchEffectName)) scorchEffectName = EffectManager::CHARRED;
    if (!effects->HasEffectData(zapEffectName)) zapEffectName = EffectManager::ZAP;
}

void UnitType::ApplyDuplicateBonuses(std::int32_t duplicates) {
    // Keys that end in "_x" carry percentages, the plain one carries points. Bonuses apply one
    // after another, so order matters: 100 health with 50 points and then 10 percent gives 165,
    // the other way round 160.
    static const Engine::OrderedMap<std::string, std::function<void(UnitType&, float)>> bonuses{
        {"health",
         [](UnitType& unit, float points) {
             unit.health += points;
             // Both values change together, so that a unit which enters at full health still does
             // so after the bonus.
             unit.spawnHealth += points;
         }},
        {"health_x",
         [](UnitType& unit, float percent) {
             unit.health *= 1 + percent * 0.01f;
             unit.spawnHealth *= 1 + percent * 0.01f;
         }},
        {"damage_x",
         [](UnitType& unit, float percent) {
             // Scales the action's own damage only; the damage stored in its slug type and the
             // critical attacks stay as they are.
             unit.MultiplyDamage(1 + percent * 0.01f, UnitActionType::MELEE_ATTACK);
             unit.MultiplyDamage(1 + percent * 0.01f, UnitActionType::RANGED_ATTACK);
             unit.auraDamage = unit.auraDamage * (1 + percent * 0.01f);
         }},
        {"idamage_x",
         [](UnitType& unit, float percent) {
             unit.MultiplyIntervalDamage(1 + percent * 0.01f, UnitActionType::MELEE_ATTACK);
             unit.MultiplyIntervalDamage(1 + percent * 0.01f, UnitActionType::RANGED_ATTACK);
             unit.auraIntervalDamage = unit.auraIntervalDamage * (1 + percent * 0.01f);
         }},
    };
    commonCardTypeData.ForEachBonus(duplicates, [&](std::string_view stat, float value) {
        // Each bonus goes to the first taker: faction multipliers, then pierce, then the table
        // above. A stat that none of them knows is skipped without a message.
        if (factionMultipliers.TryAddBonus(stat, value)) return;
        if (Resistance pierce; pierce.TryAddPierceBonus(stat, value)) return AddPierce(pierce);
        if (const auto* apply = bonuses.Find(stat)) (*apply)(*this, value);
    });
}

void UnitType::AddDamage(const Damage& damage, UnitActionType type) {
    ModifyActions(type, [&](UnitAction& action) { action.damage = action.damage + damage; });
}

void UnitType::AddIntervalDamage(const Damage& damage, UnitActionType type) {
    ModifyActions(type, [&](UnitAction& action) { action.intervalDamage = action.intervalDamage + damage; });
}

void UnitType::MultiplyDamage(float factor, UnitActionType type) {
    ModifyActions(type, [&](UnitAction& action) { action.damage = action.damage * factor; });
}

void UnitType::MultiplyIntervalDamage(float factor, UnitActionType type) {
    ModifyActions(type, [&](UnitAction& action) { action.intervalDamage = action.intervalDamage * factor; });
}

// Overwrites the direct damage instead of adding to it; interval damage and critical attacks are
// untouched.
void UnitType::SetDamages(const Damage& damage) {
    using enum UnitActionType;
    for (const UnitActionType type : {MELEE_ATTACK, RANGED_ATTACK, TELEPORT_ATTACK}) {
        ModifyActions(type, [&](UnitAction& action) { action.damage = damage; });
    }
}

void UnitType::AddPierce(const Resistance& pierce) {
    for (const UnitActionType type : {UnitActionType::MELEE_ATTACK, UnitActionType::RANGED_ATTACK}) {
        ModifyActions(type, [&](UnitAction& action) { action.pierce = action.pierce + pierce; });
    }
}

Damage UnitType::GetAverageMeleeDamage() const { return MeleeDamage(GetAction(UnitActionType::MELEE_ATTACK, 0)); }

Damage UnitType::GetAverageCriticalMeleeDamage() const {
    return MeleeDamage(GetAction(UnitActionType::CRITICAL_MELEE_ATTACK, 0));
}

Damage UnitType::GetAverageRangedDamage() const { return RangedDamage(GetAction(UnitActionType::RANGED_ATTACK, 0)); }

Damage UnitType::GetAverageCriticalRangedDamage() const {
    return RangedDamage(GetAction(UnitActionType::CRITICAL_RANGED_ATTACK, 0));
}

// A unit with both kinds of attack shows the cooldown of its melee attack. With neither, the
// result is 0.
float UnitType::GetAttackRate() const {
    const UnitAction* attack = GetAction(UnitActionType::MELEE_ATTACK, 0);
    if (!attack) attack = GetAction(UnitActionType::RANGED_ATTACK, 0);
    return attack ? attack->cooldown : 0;
}

float UnitType::GetBlastRadiusForSlug(UnitActionType type) const {
    const UnitAction* action = GetAction(type, 0);
    return action && action->slugType ? action->slugType->blast : 0;
}

// An empty list counts as missing, just like an absent entry. The shared empty vector lets callers
// always receive a valid reference, and they test for emptiness before they pick.
const std::vector<UnitAction>& UnitType::Variations(UnitActionType type) const {
    static const std::vector<UnitAction> None;
    const auto* variations = actions.Find(type);
    if (!variations || variations->empty()) variations = fallbackActions_.Find(type);
    return variations ? *variations : None;
}

const UnitAction* UnitType::GetAction(UnitActionType type, Engine::Random& random) const {
    return PickAction(Variations(type), random);
}

const UnitAction* UnitType::GetDeathAction(HurtType hurt, Engine::Random& random) const {
    const auto* variations = deathActions.Find(hurt);
    // A kind of hurt without its own death actions uses the skeleton's death animation, whatever
    // the hurt was. The result is null if that is missing too.
    return PickAction(variations && !variations->empty() ? *variations : fallbackDeaths_, random);
}

const UnitAction* UnitType::GetAction(UnitActionType type, std::int32_t index) const {
    const auto& variations = Variations(type);
    // The empty check also guards the remainder, which is undefined for a size of 0. With 3
    // variations, index 5 gives the third one, since 5 % 3 is 2.
    return variations.empty() ? nullptr : &variations[index % variations.size()];
}

const UnitAction* UnitType::GetSpecialAction(std::int32_t index) const {
    // Doesn't wrap around, unlike GetAction: with 3 special actions, index 3 gives null. The index
    // must not be negative.
    return index < std::ssize(specialActions) ? &specialActions[index] : nullptr;
}

void UnitType::GenerateFallbackUnitActions(const Engine::ScmlEntity& skeleton) const {
    if (fallbackGenerationDone_) return;
    // Set before the search, so a skeleton without matching animations isn't searched again
    // either.
    fallbackGenerationDone_ = true;
    const auto find = [&](std::initializer_list<const char*> animations) {
        std::vector<UnitAction> found;
        for (const char* animation : animations) {
            // The first name that the skeleton has wins, and the rest are ignored: with "death1"
            // and "die" present, only "death1" is used. The list holds one action at most, with
            // default values apart from its animation name.
            if (found.empty() && skeleton.FindAnimation(animation)) found.emplace_back(animation);
        }
        return found;
    };
    fallbackActions_ = {{UnitActionType::READY, find({"idle"})},
                        {UnitActionType::WALK, find({"walk", "walk_r"})},
                        {UnitActionType::BORED, find({"bored", "bored1"})}};
    // Deaths are kept apart from the other fallbacks because GetDeathAction searches by kind of
    // hurt, not by UnitActionType.
    fallbackDeaths_ = find({"death", "death1", "die"});
}

}  // namespace Qarn
