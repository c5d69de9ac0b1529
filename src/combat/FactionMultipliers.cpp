/*
 * Fills tables of damage factors from rows of text and from card bonuses. Both readers turn a word
 * into a faction and pass it with its number to SetMultiplierValue, which overwrites, whereas
 * TryAddBonus adds to what the table holds.
 */
#include "combat/FactionMultipliers.h"

#include "combat/FactionTypeUtils.h"
#include "data/rowformat/RowReader.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

// Pairs apply from left to right, so "all" belongs first: "multipliers all 0.5 undead 2" gives 2
// for UNDEAD and 0.5 for the rest, but "undead 2 all 0.5" gives 0.5 for everyone. A wrong keyword
// leaves every factor at 1.
FactionMultipliers::FactionMultipliers(RowParams row) {
    values.fill(1);
    if (!row.Has(0) || row[0] != MULTIPLIERS_CATEGORY) {
        Logging::LogErrorFormat("incorrect keyword: {0}", row.Has(0) ? row[0] : "");
        return;
    }
    RowReader words(row);
    while (words.Left() >= 2) {
        const FactionType faction = FactionTypeUtils::GetFactionTypeById(words.Word());
        SetMultiplierValue(faction, words.Float());
    }
}

FactionMultipliers FactionMultipliers::Generate(FactionType faction, float value) {
    FactionMultipliers table = AssignOne();
    table.SetMultiplierValue(faction, value);
    return table;
}

void FactionMultipliers::SetMultiplierValue(FactionType faction, float value) {
    // ALL and NONE are negative, so they must not reach the index operator.
    if (faction == FactionType::ALL) {
        values.fill(value);
    } else if (faction != FactionType::NONE) {
        (*this)[faction] = value;
    }
}

bool FactionMultipliers::TryAddBonus(std::string_view stat, float value) {
    static const Engine::OrderedMap<std::string, FactionType> factions{{"multipliers_mino", FactionType::MINO},
                                                                       {"multipliers_undead", FactionType::UNDEAD},
                                                                       {"multipliers_bird", FactionType::BIRD},
                                                                       {"multipliers_iron", FactionType::IRON}};
    if (stat == "multipliers_all") {
        *this = *this + Filled(value);
        return true;
    }
    const FactionType* faction = factions.Find(stat);
    if (faction) (*this)[*faction] += value;
    return faction;
}

// Keeps the factors that the row doesn't name, unlike the constructor, which starts from 1.
void ReadMultipliers(RowReader& row, FactionMultipliers& table) {
    while (row.HasMoreItems() && row.Left() >= 2) {
        const FactionType faction = FactionTypeUtils::GetFactionTypeById(row.Word());
        table.SetMultiplierValue(faction, row.Float());
    }
}

void ReadValue(RowReader& row, FactionMultipliers& table) { table = FactionMultipliers(row.Row()); }

}  // namespace Qarn
