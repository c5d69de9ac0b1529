/*
 * Turns one row of a unit's text file into changes on a UnitType. Parse offers the row to
 * commonCardTypeData first and otherwise looks up its keyword in a table that is built once and
 * shared by all units. An entry names members and functions that take the words of the row in turn
 * from one RowReader, so each must leave the words of those after it. Rows change the same object
 * one after another, so a later row can overwrite, extend or augment what an earlier one left, and
 * their order in the file matters.
 */
#include "combat/units/UnitType.h"
#include "data/rowformat/RowKeywords.h"
#include "framework/Logging.h"
#include "shell/GameManager.h"
#include "spells/effects/EffectManager.h"

// Reads the rows of a unit's file.
namespace Qarn {

using Brimwick::Logging;

namespace {

FactionType ReadFaction(RowReader& row) {
    const FactionType faction = FactionTypeUtils::GetFactionTypeById(row.Word());
    // Compares the numeric values of the enum, so ALL and NONE must stay below UNKNOWN in it, and
    // the factions that units can have above it.
    return std::max(faction, FactionType::UNKNOWN);  // a unit can't belong to ALL or NONE
}

float Square(float value) { return value * value; }

// --- Looks

void ReadScml(UnitType& unit, RowReader& row) {
    unit.scmlPath = row.Text();
    unit.spriteAnimEntityName = row.Text();
    // Drops the entries of an earlier scml or basic_mapping row, so a basic_mapping row has to
    // follow the scml row or it is lost.
    unit.basicMapping.clear();
    ReadValue(row, unit.basicMapping);
}

void ReadShield(UnitType& unit, RowReader& row) {
    unit.shieldOffset = row.Vector2();
    unit.shieldZ = row.Int();
    unit.shieldCount = row.Int();
    unit.shieldScmlPath = row.Text();
    unit.shieldSpriteAnimEntityName = row.Text();
    unit.shieldAnimationNames.clear();
    ReadValue(row, unit.shieldAnimationNames);
}

void ReadIgnoredEffects(UnitType& unit, RowReader& row) {
    const EffectManager* effects = GameManager::Instance() ? GameManager::Instance()->EffectManager() : nullptr;
    // Without an effect manager the row has no effect, and names without effect data are skipped
    // without a message. The effects must therefore be loaded before the units.
    if (!effects) return;
    while (row.HasMore()) {
        const std::string_view name = row.Word();
        if (effects->HasEffectData(name)) unit.ignoreEffectNames.Add(name);
    }
}

// --- Health, movement and fight

// Reads "health 100". "health 50 100" has the health at the start and the maximum. In "health 50 100 20", 20 of each
// are only shown by the health bar.
void ReadHealth(UnitType& unit, RowReader& row) {
    // Counted before the first read, because reading uses up the words. A wrong count leaves the
    // health of the unit as it was.
    const int count = row.Left();
    if (count < 1 || count > 3) return Logging::LogErrorFormat("health takes 1 to 3 numbers, not {0}", count);
    const float first = row.Float();
    const float most = count > 1 ? row.Float() : first;
    unit.fakeHealth = count > 2 ? row.Float() : 0;
    // "health 50 100 20" gives a fakeHealth of 20, a spawnHealth of 30 and a health of 80. With
    // one or two numbers nothing is subtracted, so "health 100" gives 100 for both.
    unit.spawnHealth = first - unit.fakeHealth;
    unit.health = most - unit.fakeHealth;
}

// "coins 5 8" sets 5 and 8, while "coins 5" uses 5 for both. The numbers are read as integers
// although the members are floats.
void ReadCoins(UnitType& unit, RowReader& row) {
    const int count = row.Left();
    if (count < 1 || count > 2) return Logging::LogErrorFormat("coins takes 1 or 2 numbers, not {0}", count);
    unit.manaBonusOnDefeat = static_cast<float>(row.Int());
    unit.manaBonusOnDefeatFinal = count > 1 ? static_cast<float>(row.Int()) : unit.manaBonusOnDefeat;
}

// Flags are only ever added, so several rows of a unit add up. An unknown name is logged, and the
// rest of the row still counts.
void ReadImmunities(UnitType& unit, RowReader& row) {
    while (row.HasMore()) {
        const std::string_view name = row.Word();
        if (const auto immunity = ImmunityTypeUtils::TryGetImmunityTypeForString(name)) {
            unit.immunityFlags.set(static_cast<std::size_t>(*immunity));
        } else {
            Logging::LogErrorFormat("No immunity is called {0}", name);
        }
    }
}

void ReadGenericDeaths(UnitType& unit, RowReader& row) {
    while (row.HasMore()) {
        const HurtType hurt = HurtTypeUtils::GetHurtTypeForString(row.Word());
        // UNDEFINED has no flag here and is skipped without a message, unlike an unknown immunity.
        if (hurt != HurtType::UNDEFINED) unit.genericDeathFlags.set(static_cast<std::size_t>(hurt));
    }
}

// --- Actions

void AddAction(std::vector<UnitAction>& actions, UnitAction action, bool replace) {
    // Clears just the list that it is given, so actions of another type or for another hurt type
    // stay.
    if (replace) actions.clear();
    actions.push_back(std::move(action));
}

// Replace is a template parameter so that both variants fit into the keyword table as plain
// functions. The type decides where the action is stored: death actions by hurt type, others by
// action type.
template <bool Replace>
void ReadAction(UnitType& unit, RowReader& row) {
    const std::string_view name = row.Word();
    const auto type = UnitActionTypeUtils::GetTypeForString(name);
    if (!type) return Logging::LogErrorFormat("No unit action is called {0}", name);
    if (*type == UnitActionType::RANGED_ATTACK) unit.isRanged = true;

    UnitAction action(row.Row());
    if (*type == UnitActionType::DEATH_FIRST) {
        // Copied before the move: the order in which arguments are evaluated isn't fixed, so
        // action.hurt could otherwise be read after the action was moved away.
        const HurtType hurt = action.hurt;
        AddAction(unit.deathActions.GetOrAdd(hurt), std::move(action), Replace);
    } else if (*type == UnitActionType::DEATHS) {
        // One row serves as the death for each hurt type, whatever hurt type it had itself. The
        // action is passed as a copy because the next turn of the loop needs it again. With
        // Replace, each of these lists ends up with just this action.
        for (const HurtType hurt : Engine::Enum::Values<HurtType>()) {
            action.hurt = hurt;
            AddAction(unit.deathActions.GetOrAdd(hurt), action, Replace);
        }
    } else {
        AddAction(unit.actions.GetOrAdd(*type), std::move(action), Replace);
    }
}

// Reads "action_augment melee_attack all cooldown 1.2". "all" can also be the index of one of the actions.
void ReadActionAugment(UnitType& unit, RowReader& row) {
    const std::string_view name = row.Word();
    const auto type = UnitActionTypeUtils::GetTypeForString(name);
    // Searches without adding, so the action row must come before the row that augments it. Death
    // actions are kept in deathActions and aren't found here.
    auto* actions = type ? unit.actions.Find(*type) : nullptr;
    if (!actions) return Logging::LogErrorFormat("There is no action {0} to augment", name);
    std::int32_t index = -1;
    // A word other than "all" is handed back and read again as a number. The index stays -1 for
    // "all".
    if (row.Word() != "all") {
        row.StepBack();
        index = row.Int();
    }
    // std::ssize is signed, which matters for "all": compared with an unsigned size, -1 would
    // become a huge number and be rejected. With two actions, the indices 0 and 1 pass and 2 is
    // logged.
    if (index >= std::ssize(*actions))
        return Logging::LogErrorFormat("There is no action {0} {1} to augment", name, index);
    if (index >= 0) return (*actions)[index].Augment(row.Row());
    for (UnitAction& action : *actions) action.Augment(row.Row());
}

void ReadSpecialAction(UnitType& unit, RowReader& row) {
    unit.specialEnemy = true;
    unit.specialActions.emplace_back(row.Row());
}

// --- Special abilities

void ReadDisabledTowers(UnitType& unit, RowReader& row) {
    unit.disableTowersRadius = row.Float();
    const std::int32_t cap = row.Int();
    // A cap below 1 means no limit, so 0 is stored as the largest 32-bit integer. Both
    // disable_towers and disable_towers_on_death fill these same members, so the later row wins.
    unit.disableTowersCap = cap < 1 ? std::numeric_limits<std::int32_t>::max() : cap;
    unit.disableTowersDuration = row.Float();
}

// --- Aura

// Reads "0 40 10 1 5 0": type, base and random part of several types, as integers.
void ReadWholeDamage(RowReader& row, Damage& damage) {
    // The example gives type 0 a base of 40 and a random part of 10, and type 1 a base of 5 and no
    // random part. One or two words at the end that don't make a full group stay unread. Types
    // that aren't named keep their earlier values, and a repeated type is overwritten.
    while (row.Left() >= 3) {
        const DamageType type = ReadDamageType(row);
        damage.base[type] = static_cast<float>(row.Int());
        damage.random[type] = static_cast<float>(row.Int());
    }
}

// The parts of an entry have to run in the order in which they are written. For "title", the
// function builds the plural key from the key read just before it, so "WOLF" also gives
// "WOLF_PLURAL". Keywords without parts are listed so that Parse doesn't log them as unsupported.
const RowKeywords<UnitType>& Keywords() {
    using U = UnitType;
    // Built on the first call and never changed afterwards. Some rows also set the value of
    // another one: "offset" sets compactOffset and "center" sets touchPt, so compact_offset and
    // touch_pt must come after them to have an effect. Evasion is given in percent, so 25 is
    // stored as 0.25, and the members that begin with sq hold squares, so 30 is stored as 900.
    static const RowKeywords<U> keywords = {
        // Looks and sounds
        {"scml", ReadScml},
        {"basic_mapping", &U::basicMapping},
        {"xmapping", [](U& unit, RowReader& row) { ReadValue(row, unit.xalternatives.emplace_back()); }},
        {"cmap_flip", &U::cmapFlipOff, &U::cmapFlipOn},
        {"offset", [](U& unit, RowReader& row) { unit.offset = unit.compactOffset = row.Vector2(); }},
        {"compact_offset", &U::compactOffset},
        {"center", [](U& unit, RowReader& row) { unit.center = unit.touchPt = row.Vector2(); }},
        {"touch_pt", &U::touchPt},
        {"shadow", FileName(&U::shadowName), &U::shadowAnchor},
        {"flip_shadow", &U::flipShadow},
        {"flop", &U::flop},
        {"noflip", &U::noflip},
        {"unitbar", FileName(&U::hpBarBackgroundSpriteName), FileName(&U::hpBarFillSpriteName), &U::hpBarOffsetY},
        {"nofadeout", &U::noFadeout},
        {"hero_marker", FileName(&U::heroMarker)},
        {"glow", &U::hasGlow},
        {"battle_icon", FileName(&U::battleIcon)},
        {"effect_hit", &U::effectHitName, &U::effectHitDuration},
        {"effect_scale", &U::effectScale},
        {"effect_scorch", &U::scorchEffectName},
        {"effect_zap", &U::zapEffectName},
        {"effect_alive", &U::aliveEffectName},
        {"effect_alive_offset", &U::aliveEffectOffset},
        {"shield", ReadShield},
        {"flare_alive", &U::flareAlive},
        {"flare_ranged", &U::flareRanged},
        {"flare_melee", &U::flareMelee},
        {"svec", [](U& unit, RowReader& row) { unit.soundVector.Insert(row.Row()); }},
        {"rage_cmap", &U::rageCMap},
        {"rage_effect", &U::rageEffectName},
        {"generic_death", ReadGenericDeaths},
        {"ignore_effect", ReadIgnoredEffects},

        // Health, movement and fight
        {"health", ReadHealth},
        {"velocity", &U::velocity},
        {"size", &U::size},
        {"wards", &U::wards},
        {"range", &U::range},
        {"reload", &U::reload},
        {"respawn", &U::respawn},
        {"resist", [](U& unit, RowReader& row) { unit.resist = unit.resist | Resistance(row.Row()); }},
        {"multipliers", &U::factionMultipliers},
        {"evasion", [](U& unit, RowReader& row) { unit.evasion = row.Float() / 100; }},
        {"regenerate", &U::regenerationRate},
        {"regenerate_by_power_level", &U::isRegenerationByPowerLevel},
        {"generate_mana", &U::generateMana},
        {"coins", ReadCoins},
        {"mana_bonus_on_kill", &U::manaBonusOnKill},
        {"criticals_melee", &U::meleeCriticalChance},
        {"criticals_ranged", &U::rangedCriticalChance},
        {"resist_freeze_duration", &U::resistFreezeDuration},
        {"resist_slow_duration", &U::resistSlowDuration},
        {"resist_slow_value", &U::resistSlowValue},
        {"resist_teleport_back_distance", &U::resistTeleportBackDistance},
        {"reveal_invisible_radius", &U::revealInvisibleRadius},
        {"relocate_teleport_threshold",
         [](U& unit, RowReader& row) { unit.sqRelocateTeleportThreshold = Square(row.Float()); }},
        {"faction", [](U& unit, RowReader& row) { unit.faction = ReadFaction(row); }},
        {"immunity", ReadImmunities},
        {"necro_immune", &U::isNecroImmuned},
        {"ethereal", &U::ethereal},
        {"boss", &U::boss},
        {"immobile", &U::immobile},
        {"stunner", &U::isStunner},
        {"critskill", &U::hasCritSkill},
        {"rage", &U::rage},
        {"target_invisible", &U::targetInvisible},
        {"invisible", &U::invisible},
        {"invisible_charges", &U::invisibleCharges},
        {"invisible_on_hit", &U::invisibleOnHit, &U::invisibleOnHitDuration},
        {"invisible_periodic", &U::invisiblePeriodic, &U::invisiblePeriodicDurationOn,
         &U::invisiblePeriodicDurationOff},
        {"forward_blink_on_hit", &U::forwardBlinkOnHit},
        {"forward_blink_charges", &U::forwardBlinkCharges},
        {"forward_blink_distance", &U::forwardBlinkDistance},
        {"forward_blink_effect_begin", &U::forwardBlinkBeginEffectName},
        {"forward_blink_effect_end", &U::forwardBlinkEndEffectName},
        {"heal_count", &U::healCount},
        {"heal_threshold", &U::healThreshold},
        {"heal_points", &U::healPoints},
        {"heal_effect", &U::healEffectName},

        // Actions
        {"action", ReadAction</*Replace=*/false>},
        {"action_replace", ReadAction</*Replace=*/true>},
        {"action_augment", ReadActionAugment},
        {"special_action", ReadSpecialAction},

        // Special abilities
        {"special_shuffle", &U::specialShuffle},
        {"special_delay", &U::specialDelay},
        {"summon_minions", &U::specialEnemy,
         [](U& unit, RowReader& row) { unit.summonMinionsData = SummonMinionsData(row.Row()); }},
        {"death_spawn", [](U& unit, RowReader& row) { unit.deathSpawnGroup.emplace().Parse(row.Row().From(1)); }},
        {"special_attack", &U::specialEnemy, &U::specialAttack},
        {"special_attack_range", [](U& unit, RowReader& row) { unit.sqSpecialAttackRange = Square(row.Float()); }},
        {"buff", &U::buff},
        {"bombard", &U::specialEnemy, &U::hasBombard},
        {"bombard_slugtype", &U::bombardSlugType},
        {"bombard_count", &U::bombardCount},
        {"bombard_radius", &U::bombardRadius},
        {"bombard_reload", &U::bombardReload},
        {"bombard_range", &U::bombardRange},
        {"bombard_hit_height", &U::bombardHitHeight},
        {"freeze_cards", &U::specialEnemy, &U::doesFreezeCards},
        {"freeze_cards_count", &U::freezeCardsCount},
        {"freeze_cards_duration", &U::freezeCardsDuration},
        {"freeze_cards_reload", &U::freezeCardsReload},
        {"disable_towers", &U::specialEnemy, &U::doesDisableTowers, ReadDisabledTowers, &U::disableTowersReload,
         &U::disableTowersEffectName},
        {"disable_towers_on_death", &U::doesDisableTowersOnDeath, ReadDisabledTowers, &U::disableTowersEffectName},
        {"bomber", &U::isActiveBomber, &U::isPassiveBomber, &U::bomberSlug},
        {"active_bomber", &U::isActiveBomber, &U::bomberSlug},
        {"passive_bomber", &U::isPassiveBomber, &U::bomberSlug},

        // Aura
        {"aura", &U::aura},
        {"aura_interval", &U::auraInterval},
        {"aura_radius", &U::auraRadius},
        {"aura_timer", &U::auraTimer},
        {"aura_target_allegiance", &U::auraTargetAllegiance},
        {"aura_target_factions", [](U& unit, RowReader& row) { unit.auraTargetFactionMask = ReadFactionMask(row); }},
        {"aura_damage", &U::auraHasDamage, [](U& unit, RowReader& row) { ReadWholeDamage(row, unit.auraDamage); }},
        {"aura_idamage", &U::auraHasIntervalDamage,
         [](U& unit, RowReader& row) {
             // The interval comes before the damage and must be taken first, or it would be read
             // as a damage type. In "aura_idamage 2 0 40 10", 2 is the interval and type 0 gets 40
             // and 10.
             unit.auraIntervalDamage.interval = row.Float();
             ReadWholeDamage(row, unit.auraIntervalDamage);
         }},
        {"aura_ihurt", &U::auraIntervalHurtType},
        {"aura_mod_duration", &U::auraHasMod, &U::auraModDuration},
        {"aura_mod_damage", &U::auraHasModDamage,
         [](U& unit, RowReader& row) { ReadWholeDamage(row, unit.auraModDamage); }},
        {"aura_mod_resist", &U::auraHasModResist,
         [](U& unit, RowReader& row) {
             while (row.Left() >= 2) ReadOneTypeInPercent(row, unit.auraModResist);
         }},
        {"aura_mod_speed", &U::auraHasModSpeed, &U::auraModSpeed},
        {"aura_mod_multipliers", &U::auraHasModMultipliers,
         [](U& unit, RowReader& row) {
             // Starts again from the defaults, so that nothing from an earlier row remains for
             // factions that this row doesn't name.
             unit.auraModMultipliers = {};
             ReadMultipliers(row, unit.auraModMultipliers);
         }},
        {"aura_heal", &U::auraHasHeal, &U::auraHealPoints, &U::auraHealPointsTotal},
        {"aura_unit_effect", &U::auraUnitEffectName,
         [](U& unit, RowReader& row) {
             // The duration is optional. Without it, the unit keeps the one it had.
             if (row.HasMore()) unit.auraUnitEffectDuration = row.Float();
         }},
        {"aura_attenuation", &U::auraAttenuation},

        // Bestiary, reports and the game's own player
        {"title", &U::bestiaryTitleKey,
         [](U& unit, RowReader&) { unit.bestiaryTitlePluralKey = unit.bestiaryTitleKey + "_PLURAL"; }},
        {"info", &U::bestiaryInfoKey},
        {"bestiary_refer", &U::bestiaryReferUnitTypeKey},
        {"bestiary_ignore", &U::bestiaryIgnore},
        {"bestiary_include", [](U& unit, RowReader&) { unit.bestiaryIgnore = false; }},
        {"bestiary_faction", [](U& unit, RowReader& row) { unit.bestiaryFaction = ReadFaction(row); }},
        {"sort", &U::bestiarySortOrder},
        {"report_type", [](U& unit, RowReader& row) { unit.reportType = row.HasMore() ? row.Text() : ""; }},
        {"versus_ai_hints", [](U& unit, RowReader& row) { unit.versusAIHints.Parse(row.Row()); }},

        // Only used by other programs
        {"target_category"},
        {"editor_include"},
        {"editor_ignore"},
        {"text"},
        {"evasion_skew"},
    };
    return keywords;
}

}  // namespace

void UnitType::Parse(RowParams row) {
    // A row accepted here never reaches the table below, so a keyword added there has no effect if
    // commonCardTypeData already takes it.
    if (commonCardTypeData.TryParse(row)) return;
    RowReader words(row, 0);
    if (!Keywords().Read(*this, words)) Logging::LogErrorFormat("Not supported key {0}", row[0]);
}

}  // namespace Qarn
