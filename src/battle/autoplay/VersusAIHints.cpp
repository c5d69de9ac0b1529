/*
 * Turns the words of a data row into flags and values that tell auto-play how to use a card. Parse
 * takes one keyword at a time and looks it up in a table of reader functions, which set a flag,
 * read the value behind the keyword, or do both. Lists run up to their separator. Nothing is reset
 * in between, so further rows add to the same hints.
 */
#include "battle/autoplay/VersusAIHints.h"

#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

using Hints = VersusAIHints;

// The reader isn't needed, but all functions in the table share one signature.
template <VersusAIMask Flag>
void SetFlag(Hints& hints, RowReader&) {
    hints.aiFlags |= static_cast<std::uint32_t>(Flag);
}
template <VersusAIMask Flag, auto Field>
void SetFlagAndField(Hints& hints, RowReader& row) {
    SetFlag<Flag>(hints, row);
    ReadValue(row, hints.*Field);
}

// False at the end of the list. A list that ends with its row lacks its ";".
bool HasMoreItems(RowReader& row, const char* key) {
    // A missing separator is only logged. The items read so far are kept.
    if (!row.HasMore()) Logging::LogErrorFormat("{0} params has no separator (;)", key);
    return row.HasMoreItems();
}

void ReadFactions(Hints& hints, RowReader& row) {
    SetFlag<VersusAIMask::FACTIONS>(hints, row);
    while (HasMoreItems(row, "FACTIONS_KEY")) {
        // The factions of several lists are united.
        hints.factionMask = hints.factionMask | FactionTypeUtils::GetFactionTypeMaskForString(row.Word());
    }
}

void ReadTowerUpgradeFactors(Hints& hints, RowReader& row) {
    // Unlike flags and factions, a second list replaces the first, because emplace starts an empty
    // map.
    auto& factors = hints.towerUpgradeFactors.emplace();
    while (HasMoreItems(row, "TOWER_UPGRADE_FACTORS_KEY")) {
        // The position in the list is the number of the upgrade path: "1 0.5 2 ;" gives path 0 the
        // factor 1, path 1 0.5 and path 2 2.
        factors.Add(static_cast<std::int32_t>(factors.Size()), row.Float());
    }
}

const RowKeywords<Hints>& Keywords() {
    using enum VersusAIMask;
    // Built at the first call and shared by all rows. "rfactor" and "score_factor" set no flag,
    // since their default of 1 already works as a neutral factor.
    static const RowKeywords<Hints> keywords{
        {"predict", SetFlagAndField<PREDICT, &Hints::predictFactor>},
        {"cluster", SetFlag<CLUSTER>},
        {"cluster_size", SetFlagAndField<CLUSTER_SIZE, &Hints::clusterSize>},
        {"target_allegiance", SetFlagAndField<TARGET_ALLEGIANCE, &Hints::targetAllegiance>},
        {"all_units", SetFlag<ALL_UNITS>},
        {"last_resort", SetFlagAndField<LAST_RESORT, &Hints::lastResortAffinity>},
        {"last_resort_only", SetFlag<LAST_RESORT_ONLY>},
        {"target_heroes", SetFlag<TARGET_HEROES>},
        {"ignore_flyers", SetFlag<IGNORE_FLYERS>},
        {"invisible", SetFlag<INVISIBLE>},
        {"front_line", SetFlag<FRONT_LINE>},
        {"mid_line", SetFlag<MID_LINE>},
        {"back_line", SetFlag<BACK_LINE>},
        {"support", SetFlag<SUPPORT>},
        {"tower_upgrade_synergy", SetFlag<TOWER_UPGRADE_SYNERGY>},
        {"tower_upgrade_discord", SetFlag<TOWER_UPGRADE_DISCORD>},
        {"sniper", SetFlag<SNIPER>},
        {"isolated", SetFlag<ISOLATED>},
        {"conserve", SetFlag<CONSERVE>},
        {"enemy_count", SetFlagAndField<ENEMY_COUNT, &Hints::enemyCount>},
        {"last_resort_defer", SetFlag<LAST_RESORT_DEFER>},
        {"activation_time", SetFlagAndField<ACTIVATION_TIME, &Hints::activationTime>},
        {"opportunistic", SetFlag<OPPORTUNISTIC>},
        {"delay", SetFlagAndField<DELAY, &Hints::delayTime>},
        {"damage_physical", SetFlag<DAMAGE_PHYSICAL>},
        {"damage_magic", SetFlag<DAMAGE_MAGIC>},
        {"damage_poison", SetFlag<DAMAGE_POISON>},
        {"factions", ReadFactions},
        {"trigger_distance", SetFlagAndField<TRIGGER_DISTANCE, &Hints::triggerDistance>},
        {"spam", SetFlag<SPAM>},
        {"rfactor", SetField<&Hints::rFactor>},
        {"score_factor", SetField<&Hints::scoreFactor>},
        {"tower_upgrade_factors", ReadTowerUpgradeFactors},
    };
    return keywords;
}

}  // namespace

void VersusAIHints::Parse(RowParams row) {
    RowReader words(row);
    while (words.HasMore()) {
        const std::string_view keyword = words.Word();
        // An unknown word is logged and reading goes on, so the rest of the row still counts.
        if (!Keywords().Read(keyword, *this, words)) {
            Logging::LogErrorFormat("Invalid Keyword for VersusAiHints data: {0} ", keyword);
        }
    }
}

}  // namespace Qarn
