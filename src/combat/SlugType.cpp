/*
 * Reads types of projectiles from files, keeps them in a shared cache and interpolates them
 * between levels. Get looks in the cache first and otherwise has the file parsed into a new
 * SlugType. Parse handles one row: the first word picks an entry of the keyword table, which names
 * either the fields to fill or a function for rows with defaults, conversions or optional parts.
 */
#include "combat/SlugType.h"

#include "combat/LevelInterpolation.h"
#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/RowKeywords.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "framework/Logging.h"
#include "framework/Singleton.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

void ReadPng(SlugType& slug, RowReader& row) {
    slug.spriteName = row.FileName();
    slug.spriteAnchor = row.Left() >= 2 ? row.Vector2() : Engine::Vec2(0.5f);
}

// Stores the reciprocal: a velocity of 200 becomes 0.005 seconds per map unit. 0 can't be
// inverted, so it is logged and invVelocity keeps its value.
void ReadVelocity(SlugType& slug, RowReader& row) {
    const float velocity = row.Float();
    if (velocity == 0) return Logging::LogErrorFormat("Slug Type velocity {0}", velocity);
    slug.invVelocity = 1 / velocity;
}

void ReadRevolve(SlugType& slug, RowReader& row) {
    slug.isRevolves = true;
    slug.revolutionsPerSecond = row.Float() * 360;
}

// Several rows combine to the larger share of each type: "pierce 0 50" and "pierce 0 30 1 20" give
// 0.5 for type 0 and 0.2 for type 1.
void ReadPierce(SlugType& slug, RowReader& row) { slug.pierce = slug.pierce | Resistance(row.Row(), "pierce"); }

void ReadGlow(SlugType& slug, RowReader& row) {
    slug.hasGlow = true;
    slug.glowScale = row.HasMore() ? row.Float() : 1;
    slug.glowColor = {255, 255, 255, 255};
    // A colour needs at least three numbers; with fewer, the glow stays opaque white. "glow 2 255
    // 0 0" is a red glow of scale 2, still with alpha 255.
    if (row.Left() < 3) return;
    const auto byte = [&] { return static_cast<std::uint8_t>(row.Int()); };
    slug.glowColor.r = byte();
    slug.glowColor.g = byte();
    slug.glowColor.b = byte();
    if (row.HasMore()) slug.glowColor.a = byte();
}

void ReadChain(SlugType& slug, RowReader& row) {
    static const RowKeywords<SlugType> keywords = {
        {"count", &SlugType::chainCount},
        {"distance", &SlugType::chainDistance},
        {"amplify", &SlugType::chainAmplify},
    };
    while (row.HasMore()) {
        if (!keywords.Read(slug, row)) {
            // Reading the word for the message also takes it off the row, so the loop moves on to
            // the next one.
            Logging::LogErrorFormat("Not supported key for SlugType chain data parsing {0}", row.Word());
        }
    }
}

void ReadDamageModifier(SlugType& slug, RowReader& row) {
    const DamageType type = ReadDamageType(row);
    const auto base = static_cast<float>(row.Int());
    slug.damageModifier = Damage(type, base, row.HasMore() ? static_cast<float>(row.Int()) : 0);
}

// The interval comes last here, not behind the type: "mod_idamage 1 10 5 4" has base 10, random
// part 5 and 4 seconds.
void ReadIntervalDamageModifier(SlugType& slug, RowReader& row) {
    const DamageType type = ReadDamageType(row);
    const float base = row.Float(), random = row.Float();
    slug.intervalDamageModifier = Damage(type, base, random, row.Float());
}

void ReadResistModifier(SlugType& slug, RowReader& row) {
    // ReadOneType sets a single type, so without this reset the type of an earlier row would
    // remain.
    slug.resistModifier = {};
    ReadOneType(row, slug.resistModifier);
}

void ReadMultipliersModifier(SlugType& slug, RowReader& row) {
    // Starts from 0, not 1, because these factors are added to those of the unit.
    slug.multipliersModifier = {};
    ReadMultipliers(row, slug.multipliersModifier);
}

void ReadLightningBolt(SlugType& slug, RowReader& row) {
    slug.isLightningBolt = true;
    if (row.HasMore()) slug.lightningBoltSpriteFrameName = row.FileName();
}

// The order of rows matters: "mod_tag 7" and then "mod_speed_tag 3" gives tag 3 to the speed and 7
// to the rest, but the other way round all seven are 7.
void ReadAllTags(SlugType& slug, RowReader& row) {
    slug.modFreezeTag = slug.modSpeedTag = slug.modDamageTag = slug.modIdamageTag = slug.modResistTag =
        slug.modMultipliersTag = slug.modDominateTag = row.Int();
}

// Reads a field that the row may leave out at its end.
template <class Field>
auto IfThere(Field field) {
    // Copies the pointer to the field, since the function lives on in the keyword table after this
    // call.
    return [field](SlugType& slug, RowReader& row) {
        if (row.HasMore()) ReadValue(row, slug.*field);
    };
}

const RowKeywords<SlugType>& Keywords() {
    using S = SlugType;
    static const RowKeywords<SlugType> keywords = {
        {"png", ReadPng},
        {"wendle", &S::scmlPath, &S::wendleEntityName, &S::wendleFlyAnimationName},
        {"wendle_normalize_time", &S::wendleNormalizeTime},
        {"svec", [](S& slug, RowReader& row) { slug.soundVector.Insert(row.Row()); }},
        {"time", &S::time},
        {"velocity", ReadVelocity},
        {"height", &S::height},
        {"distance", &S::distance},
        {"rotation", &S::rotationOffset},
        {"rotates", &S::isRotates},
        {"revolve", ReadRevolve},
        {"relative", &S::isRelative},
        {"aimed", &S::isAimed},
        {"damage", &S::damage},
        {"idamage", &S::intervalDamage},
        {"pierce", ReadPierce},
        {"blast", &S::blast},
        {"chain", ReadChain},
        {"effect_launch", &S::launchEffectName},
        {"effect_aim", &S::aimEffectName},
        {"effect_hit", &S::hitEffectName, IfThere(&S::effectHitDuration)},
        {"effect_hit_unit", &S::unitHitEffectName, IfThere(&S::effectHitUnitDuration)},
        {"effect_remains", &S::remainsEffectName},
        {"flash", &S::hasFlash},
        {"glow", ReadGlow},
        {"mod_duration", &S::modDuration},
        {"mod_pre_apply", &S::isModifierPreApply},
        {"mod_freeze", &S::hasFreezeModifier},
        {"mod_speed", &S::speedModifier},
        {"mod_damage", ReadDamageModifier},
        {"mod_idamage", ReadIntervalDamageModifier},
        {"mod_resist", ReadResistModifier},
        {"mod_multipliers", ReadMultipliersModifier},
        {"flare_hit", &S::flareSetup},
        {"lightningbolt", ReadLightningBolt},
        {"hurt", &S::hurt},
        {"ihurt", &S::intervalHurt},
        {"flop", &S::isFlop},
        {"teleport_back", &S::teleportBack},
        {"multipliers", &S::multipliers},
        {"spawn_group", [](S& slug, RowReader& row) { slug.spawnGroup.emplace().Parse(row.Row()); }},
        {"effect_hit_unit_resist_slow_duration", &S::hasUnitHitEffectResistSlowDuration},
        {"effect_hit_unit_resist_freeze_duration", &S::hasUnitHitEffectResistFreezeDuration},
        {"generate_mana", &S::generateMana},
        {"mana", &S::generateMana},
        {"blast_attenuation", &S::isBlastAttenuation},
        {"deathray", &S::isDeathray, &S::deathray},
        {"moonray", &S::isMoonray, &S::moonray},
        {"target_ground", &S::isTargetGround},
        {"blast_damage_limit_factor", &S::blastDamageLimitFactor},
        {"mod_freeze_tag", &S::modFreezeTag},
        {"mod_speed_tag", &S::modSpeedTag},
        {"mod_damage_tag", &S::modDamageTag},
        {"mod_idamage_tag", &S::modIdamageTag},
        {"mod_resist_tag", &S::modResistTag},
        {"mod_multipliers_tag", &S::modMultipliersTag},
        {"mod_dominate_tag", &S::modDominateTag},
        {"mod_tag", ReadAllTags},
        {"effect_hit_unit_only_target"},
    };
    return keywords;
}

// Get hands out pointers to these entries, so an entry must stay in place while others are added.
struct SlugTypeCache : Brimwick::Singleton<SlugTypeCache> {
    Engine::OrderedMap<std::string, SlugType> types;  // by file name
};

}  // namespace

void SlugType::Parse(RowParams row) {
    RowReader words(row, 0);
    if (!Keywords().Read(*this, words)) Logging::LogErrorFormat("Not supported key {0}", row[0]);
}

// Changes this object in place, so a shared type must be copied first. Fields that aren't listed,
// such as the sprite and the flags, keep their values. Velocity is interpolated as its reciprocal:
// halfway between 100 and 300 lies 0.00667 seconds per unit, a velocity of 150, not 200.
void SlugType::Lerp(const SlugType& other, float factor) {
    using S = SlugType;
    LerpFields<&S::height, &S::time, &S::invVelocity, &S::blast, &S::damage, &S::intervalDamage, &S::multipliers,
               &S::modDuration, &S::speedModifier, &S::damageModifier, &S::intervalDamageModifier, &S::resistModifier,
               &S::multipliersModifier, &S::effectHitDuration, &S::effectHitUnitDuration, &S::chainDistance,
               &S::chainAmplify, &S::chainCount, &S::teleportBack, &S::generateMana, &S::pierce>(*this, other, factor);
}

const SlugType* SlugType::Get(const std::string& fileName) {
    auto& types = SlugTypeCache::Instance().types;
    if (const SlugType* known = types.Find(fileName)) return known;
    // A missing file isn't remembered, so each request for it logs the error again.
    if (!ResourcesCache::HasTextAsset(fileName)) {
        Logging::LogErrorFormat("No slug type data found in resources cache, key: {0}", fileName);
        return nullptr;
    }
    SlugType slug;
    ZothgridFileLoader::ParseFromResourcesCache(fileName, slug);
    return &types.Add(fileName, std::move(slug));
}

}  // namespace Qarn
