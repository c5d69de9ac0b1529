#pragma once

#include "combat/FactionType.h"
#include "combat/NumberTable.h"
#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

inline constexpr std::size_t FactionCount = 15;  // without NONE and ALL

// Factors for the damage to units of each faction. Units and projectiles have factors of 1 by default. The factors of
// temporary changes are added to those, so they are 0 by default.
struct FactionMultipliers : NumberTable<FactionMultipliers, FactionType, FactionCount> {
    static constexpr const char* MULTIPLIERS_CATEGORY = "multipliers";

    FactionMultipliers() = default;
    // Reads a row such as "multipliers all 0.5 undead 2". Factions that it doesn't name get a factor of 1.
    explicit FactionMultipliers(RowParams row);

    static FactionMultipliers AssignOne() { return Filled(1); }
    // Returns factors of 1, except for the given faction, which can be ALL.
    static FactionMultipliers Generate(FactionType faction, float value);

    // The faction can be ALL. NONE changes nothing.
    void SetMultiplierValue(FactionType faction, float value);
    // Adds a card's bonus for duplicates, such as "multipliers_undead". Returns false for bonuses of other stats.
    bool TryAddBonus(std::string_view stat, float value);

    static float CalculateAverage(const FactionMultipliers& table) { return table.Sum() / FactionCount; }
};

// Reads pairs such as "undead 2 mino 0.5" up to a ";" or the end of the row. A faction without a number is left out.
void ReadMultipliers(RowReader& row, FactionMultipliers& table);
void ReadValue(RowReader& row, FactionMultipliers& table);

}  // namespace Qarn
