/*
 * Reads the auto-play hints of a card from a row of keywords. `Parse` hands the reader to a shared
 * table, in which a keyword can set a flag, fill a field or do both. Lists such as factions run up
 * to a ";", so that the next keyword isn't taken for an item.
 */
#include "combat/VersusAIHints.h"

#include "data/rowformat/RowKeywords.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

using Hints = VersusAIHints;

// Makes a table entry that adds its flag to those already set and reads nothing from the row.
auto Set(VersusAIMask flag) {
    return [flag](Hints& hints, RowReader&) { hints.aiFlags |= static_cast<std::uint32_t>(flag); };
}

// Returns false at the end of the list. Logs an error if the row ends without a ";".
bool HasMoreItems(RowReader& row, const char* key) {
    // Runs before each item, so "factions mino undead" without a ";" still yields both factions
    // and is logged once the row is used up.
    if (!row.HasMore()) Logging::LogErrorFormat("{0} params has no separator (;)", key);
    return row.HasMoreItems();
}

void ReadFactions(Hints& hints, RowReader& row) {
    while (HasMoreItems(row, "FACTIONS_KEY")) {
        // Adds to the mask, so a second "factions" list extends the first.
        hints.factionMask = hints.factionMask | FactionTypeUtils::GetFactionTypeMaskForString(row.Word());
    }
}

void ReadTowerUpgradeFactors(Hints& hints, RowReader& row) {
    // Starts a new list, which replaces that of an earlier row. The position in the row becomes
    // the key: "1 0.5 ;" stores 1 under 0 and 0.5 under 1.
    auto& factors = hints.towerUpgradeFactors.emplace();
    while (HasMoreItems(row, "TOWER_UPGRADE_FACTORS_KEY")) {
        factors.Add(static_cast<std::int32_t>(factors.Size()), row.Float());
    }
}

const RowKeywords<Hints>& Keywords() {
    using enum VersusAIMask;
    // The parts of an entry after the keyword run from left to right. The last three entries set
    // no flag, so `HasFlag` can't tell whether they were given.
    static const RowKeywords<Hints> keywords{
        {"predict", Set(PREDICT), &Hints::predictFactor},
        {"cluster", Set(CLUSTER)},
        {"cluster_size", Set(CLUSTER_SIZE), &Hints::clusterSize},
        {"target_allegiance", Set(TARGET_ALLEGIANCE), &Hints::targetAllegiance},
        {"all_units", Set(ALL_UNITS)},
        {"last_resort", Set(LAST_RESORT), &Hints::lastResortAffinity},
        {"last_resort_only", Set(LAST_RESORT_ONLY)},
        {"target_heroes", Set(TARGET_HEROES)},
        {"ignore_flyers", Set(IGNORE_FLYERS)},
        {"invisible", Set(INVISIBLE)},
        {"front_line", Set(FRONT_LINE)},
        {"mid_line", Set(MID_LINE)},
        {"back_line", Set(BACK_LINE)},
        {"support", Set(SUPPORT)},
        {"tower_upgrade_synergy", Set(TOWER_UPGRADE_SYNERGY)},
        {"tower_upgrade_discord", Set(TOWER_UPGRADE_DISCORD)},
        {"sniper", Set(SNIPER)},
        {"isolated", Set(ISOLATED)},
        {"conserve", Set(CONSERVE)},
        {"enemy_count", Set(ENEMY_COUNT), &Hints::enemyCount},
        {"last_resort_defer", Set(LAST_RESORT_DEFER)},
        {"activation_time", Set(ACTIVATION_TIME), &Hints::activationTime},
        {"opportunistic", Set(OPPORTUNISTIC)},
        {"delay", Set(DELAY), &Hints::delayTime},
        {"damage_physical", Set(DAMAGE_PHYSICAL)},
        {"damage_magic", Set(DAMAGE_MAGIC)},
        {"damage_poison", Set(DAMAGE_POISON)},
        {"factions", Set(FACTIONS), ReadFactions},
        {"trigger_distance", Set(TRIGGER_DISTANCE), &Hints::triggerDistance},
        {"spam", Set(SPAM)},
        {"rfactor", &Hints::rFactor},
        {"score_factor", &Hints::scoreFactor},
        {"tower_upgrade_factors", ReadTowerUpgradeFactors},
    };
    return keywords;
}

}  // namespace

void VersusAIHints::Parse(RowParams row) {
    RowReader words(row);
    while (words.HasMore()) {
        if (!Keywords().Read(*this, words)) {
            // `Word` also moves the reader on, so the loop gets past a keyword that the table
            // doesn't know.
            Logging::LogErrorFormat("Invalid Keyword for VersusAiHints data: {0} ", words.Word());
        }
    }
}

}  // namespace Qarn
